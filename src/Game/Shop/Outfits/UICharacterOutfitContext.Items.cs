using System.Linq;
using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Models;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

public sealed partial class UICharacterOutfitContext
{
    public enum OutfitItemStateEnum
    {
        Unknown = 0,
        Equipped = 1,
        Available = 2,
        BuyForCurrency = 3,
        BuyForInApp = 4,
    }

    /// <summary>A piece on the rail.</summary>
    public sealed class ClothesElement : BaseListElementData, IDisposable
    {
        readonly BoolProperty _isEnabled = new(), _isInteractable = new(), _isSelected = new();
        readonly LocalizedStringProperty _name = new();
        readonly SpriteProperty _icon = new(), _currencyIcon = new();
        readonly EnumProperty<OutfitItemStateEnum> _state = new();
        readonly IntProperty _purchaseMethod = new();
        readonly StringProperty _price = new("");
        readonly CommandProperty _buttonClickAction = new(), _selectClickAction = new();
        readonly TransformProperty _view = new();
        readonly CompositeDisposable _disposables = [];

        /// <summary>Celebrates that the piece has just been bought.</summary>
        public readonly CommandProperty PlayWowEffect = new();

        public ClothesElement()
        {
            _buttonClickAction.Subscribe(_ => Call(ButtonClicked)).AddTo(_disposables);
            _selectClickAction.Subscribe(_ => Call(Selected)).AddTo(_disposables);
        }

        public Action<OutfitItem, ClothesElement>? ButtonClicked { get; init; }

        public Action<OutfitItem, ClothesElement>? Selected { get; init; }

        public OutfitItem? Item { get; private set; }

        public bool IsEnabled => _isEnabled.Value;

        public Transform? View => _view.Value;

        public bool IsInteractable { set => _isInteractable.Value = value; }

        public bool IsSelected { set => _isSelected.Value = value; }

        public OutfitItemStateEnum State { get => _state.Value; set => _state.Value = value; }

        public void Show(OutfitItem item, CurrencyModel currencies)
        {
            if (Item != item)
                ShowNew(item, currencies);
            _isEnabled.Value = true;
        }

        void ShowNew(OutfitItem item, CurrencyModel currencies)
        {
            Item = item;
            _name.Value = LocalizationKeys.ToLocalizedString(item.Name);
            var isSold = item.Price.Kind is PriceKind.Currency or PriceKind.InAppProduct;
            _price.Value = isSold ? item.PriceText() : "";
            _currencyIcon.Value = isSold ? item.PriceIcon(currencies) : null;
            LoadIcon(item).Forget();
        }

        public void Hide() => _isEnabled.Value = false;

        async Task LoadIcon(OutfitItem item)
        {
            _icon.Value = null;
            var icon = await Assets.LoadAsync<Sprite>(item.Icon).Task;
            if (Item == item)   // by now another piece may hang here
                _icon.Value = icon;
        }

        public void ClickButton() => _buttonClickAction.Invoke();

        public void Select() => _selectClickAction.Invoke();

        void Call(Action<OutfitItem, ClothesElement>? callback)
        {
            if (Item != null)
                callback?.Invoke(Item, this);
        }

        public void Dispose() => _disposables.Dispose();
    }

    /// <summary>
    /// A tab that leads to the clothes for one place. Each tab is there twice, for the chosen one is drawn in front of the window and the
    /// others behind it.
    /// </summary>
    public sealed class SlotTabElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new(), _isVisible = new(), _isInteractable = new(), _isSelected = new();
        readonly IntProperty _slot = new();

        public bool IsVisibleOnSelected { get; init; }

        public OutfitSlot Slot => (OutfitSlot)_slot.Value;

        public bool IsEnabled => _isEnabled.Value;

        public bool IsInteractable { get => _isInteractable.Value; set => _isInteractable.Value = value; }

        public bool IsSelected
        {
            set
            {
                _isSelected.Value = value;
                _isVisible.Value = value == IsVisibleOnSelected;
            }
        }

        public void Show(OutfitSlot slot)
        {
            _slot.Value = (int)slot;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    /// <summary>The pieces that hang on the rail now.</summary>
    public IEnumerable<ClothesElement> ShownItems => _outfitItems.Where(static element => element.IsEnabled);

    public IEnumerable<SlotTabElement> ShownTabs => _slotNormalTabs.Where(static tab => tab.IsEnabled);

    void AddTabs()
    {
        _slotNormalTabs.Add(CreateTab(false));
        _slotSelectedTabs.Add(CreateTab(true));

        SlotTabElement CreateTab(bool isVisibleOnSelected)
        {
            var tab = new SlotTabElement { IsVisibleOnSelected = isVisibleOnSelected, IsSelected = false };
            tab.OnClick += _ =>
            {
                if (!IsStatesBusy && tab.IsInteractable)
                    _selectedSlot.Value = tab.Slot;
            };
            return tab;
        }
    }

    void AddItem()
    {
        var element = new ClothesElement { ButtonClicked = HandleClothesEquipButtonClick, Selected = ClothesItemPreview };
        element.AddTo(OnDestroyDisposables);
        _outfitItems.Add(element);
    }

    void UpdateSlotTabs()
    {
        var shown = 0;
        foreach (var slot in Catalog.Slots)
        {
            if (slot == OutfitSlot.Skin)
                continue;
            if (shown == _slotNormalTabs.Count)
                AddTabs();
            _slotNormalTabs[shown].Show(slot);
            _slotSelectedTabs[shown++].Show(slot);
        }
        for (; shown < _slotNormalTabs.Count; shown++)
        {
            _slotNormalTabs[shown].Hide();
            _slotSelectedTabs[shown].Hide();
        }
    }

    void ValidateSelectedSlot()
    {
        var slots = Catalog.Slots;
        if (slots.Contains(_selectedSlot.Value) && _selectedSlot.Value != OutfitSlot.Skin)
            return;
        foreach (var slot in slots)
        {
            if (slot == OutfitSlot.Skin)
                continue;
            _selectedSlot.Value = slot;
            return;
        }
    }

    void UpdateTabSelection()
    {
        for (var i = 0; i < _slotNormalTabs.Count; i++)
            _slotNormalTabs[i].IsSelected = _slotSelectedTabs[i].IsSelected = _slotNormalTabs[i].Slot == _selectedSlot.Value;
    }

    void UpdateAvailableItems()
    {
        var shown = 0;
        foreach (var item in Catalog.GetItems(_selectedSlot.Value))
        {
            if (!_shop.IsItemVisible(item, _character.Value))
                continue;
            if (shown == _outfitItems.Count)
                AddItem();
            _outfitItems[shown++].Show(item, _currencies);
        }
        for (; shown < _outfitItems.Count; shown++)
            _outfitItems[shown].Hide();
    }

    void UpdateItemStates()
    {
        foreach (var element in _outfitItems)
            if (element.Item is { } item)
                element.State = GetItemState(item);
    }

    OutfitItemStateEnum GetItemState(OutfitItem item)
    {
        if (item == _shop.GetEquippedItemInSlot(_character.Value, _selectedSlot.Value))
            return OutfitItemStateEnum.Equipped;
        if (_shop.IsItemAvailable(item, _character.Value))
            return OutfitItemStateEnum.Available;
        return item.Price.Kind switch
        {
            PriceKind.Currency => OutfitItemStateEnum.BuyForCurrency,
            PriceKind.InAppProduct => OutfitItemStateEnum.BuyForInApp,
            PriceKind.Free => OutfitItemStateEnum.Available,
            _ => OutfitItemStateEnum.Unknown,
        };
    }

    void UpdateItemSelection()
    {
        var selected = _shop.GetPreviewOrEquippedItemInSlot(_character.Value, _selectedSlot.Value);
        foreach (var element in _outfitItems)
            if (element.Item != null)
                element.IsSelected = element.Item == selected;
    }

    void UpdateInteractivity()
    {
        var isFree = _interactionBlockers.Value == 0;
        for (var i = 0; i < _slotNormalTabs.Count; i++)
            _slotNormalTabs[i].IsInteractable = _slotSelectedTabs[i].IsInteractable = isFree;
        foreach (var element in _outfitItems)
            element.IsInteractable = isFree;
    }

    void ClothesItemPreview(OutfitItem item, ClothesElement element)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy)
            return;
        CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        _shop.Preview(item, _character.Value);
        AnimateOutfitChange(item);
    }

    void HandleClothesEquipButtonClick(OutfitItem item, ClothesElement element)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy)
            return;
        var character = _character.Value;
        if (_shop.IsItemAvailable(item, character))
        {
            CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
            _shop.EquipAndResetPreview(item, character);
            AnimateOutfitChange(item);
            return;
        }
        if (!item.CanAfford())
            CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        _shop.Purchase(item, isBought => HandlePurchaseResult(item, element, character, isBought));
    }

    void HandlePurchaseResult(OutfitItem item, ClothesElement element, AgentType character, bool isBought)
    {
        if (!isBought)
            return;
        _shop.EquipAndResetPreview(item, character);
        _playHeartExplosionEffect.Invoke();
        _playConfettiEffect.Invoke();
        element.PlayWowEffect.Invoke();
        if (element.View is { } view)
            PlacementTweens.PlayClickBounce(view);
        AnimateOutfitChange(item);
        CoreHub.SoundController.PlayUISound(UISoundType.Pay);
    }
}
