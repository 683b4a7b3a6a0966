using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>The colours of skin that the window offers.</summary>
public enum SkinColor
{
    Unknown = 0,
    Color1 = 1,
    Color2 = 2,
    Color3 = 3,
    Color4 = 4,
}

/// <summary>
/// Where the player dresses his staff: one of them on the stage, and the clothes for one place at a time. A click tries a piece on, and its
/// button puts it on or buys it. What is worn is kept when the window closes.
/// </summary>
public sealed partial class UICharacterOutfitContext : BaseUIContext
{
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly OutfitShopContext _shop = null!;
    [InjectMark] readonly PlayerModel _player = null!;

    const int TabsPoolSize = 10, ItemsPoolSize = 9;
    const double GestureSeconds = 2;   // changes within that time get no gesture of their own
    const float SecondsToTryOn = 1.2f;   // one piece after the other, when nobody chooses

    public NameValidator NameValidator = null!;

    public CharacterUI[] Characters = [];

    readonly IntProperty _diamonds = new();
    readonly ListProperty<SlotTabElement> _slotNormalTabs = new(), _slotSelectedTabs = new();
    readonly ListProperty<ClothesElement> _outfitItems = new();
    readonly EnumProperty<AgentType> _characterAgentType = new();
    readonly EnumProperty<SkinColor> _skinColor = new();
    readonly BoolProperty _isSkinSelectionOpen = new(), _isMainCharacter = new();
    readonly InputValidatorProperty _nameValidator = new();
    readonly StringProperty _name = new("");
    readonly CommandProperty _selectMainCharacter = new(), _playHeartExplosionEffect = new(), _playConfettiEffect = new();

    readonly Dictionary<AgentType, AgentUIAnimator> _animators = [];
    readonly ReactiveValue<AgentType> _character = new(AgentType.Waiter);
    readonly ReactiveValue<OutfitSlot> _selectedSlot = new(OutfitSlot.Unknown);
    readonly ReactiveValue<int> _interactionBlockers = new();
    bool _isCharacterChanging;
    double _nextGesture;

    OutfitCatalog Catalog => _shop.GetCatalog(_character.Value);

    public void SwitchCharacter()
    {
        if (!IsStatesBusy)
            _character.Value = _character.Value == AgentType.Waiter ? AgentType.Admin : AgentType.Waiter;
    }

    public void SelectSkin0() => SelectSkin(0);

    public void SelectSkin1() => SelectSkin(1);

    public void SelectSkin2() => SelectSkin(2);

    public void SelectSkin3() => SelectSkin(3);

    void SelectSkin(int index)
    {
        var skins = Catalog.GetItems(OutfitSlot.Skin);
        if (!IsStatesBusy && skins.Count > 0)
            _shop.EquipAndResetPreview(skins[Math.Clamp(index, 0, skins.Count - 1)], _character.Value);
    }

    public void SwitchSkinSelector()
    {
        if (!IsStatesBusy)
            _isSkinSelectionOpen.Value = !_isSkinSelectionOpen.Value;
    }

    public void CloseSkinSelector()
    {
        if (!IsStatesBusy)
            _isSkinSelectionOpen.Value = false;
    }

    public void ShowSlot(OutfitSlot slot) => _selectedSlot.Value = slot;

    /// <summary>
    /// Lets the figure try on what hangs on the rail, one piece after the other, until the result is disposed. Then it wears its own
    /// clothes again.
    /// </summary>
    public IDisposable TryClothesOn()
    {
        var trying = new CancellationDisposable();
        TryClothesOnAsync(_character.Value, trying.Token).Forget();
        return trying;
    }

    async Task TryClothesOnAsync(AgentType character, CancellationToken token)
    {
        try
        {
            for (var next = 0; ; next++)
            {
                OutfitItem[] others = [.. ShownItems.Select(static shown => shown.Item!).Where(item => !IsWorn(item))];
                if (others.Length > 0)
                {
                    _shop.Preview(others[next % others.Length], character);
                    AnimateOutfitChange(others[next % others.Length]);
                }
                await Wait.UnscaledSeconds(SecondsToTryOn, token);
            }
        }
        finally
        {
            _shop.ResetPreviewCompletely(character);
        }

        bool IsWorn(OutfitItem item) => item == _shop.GetEquippedItemInSlot(character, item.Slot);
    }

    public void OpenInAppShop()
    {
        if (IsStatesBusy)
            return;
        OpenState<InAppShopState>(new InAppShopState.StateData());
    }

    public void Back() => GoBack();

    [GameHotkey(InputActionType.NavBack)]
    public void BackHotkey()
    {
        if (_isSkinSelectionOpen.Value)
            CloseSkinSelector();
        else
            Back();
    }

    protected override void OnPreload()
    {
        base.OnPreload();
        while (_slotNormalTabs.Count < TabsPoolSize)
            AddTabs();
        while (_outfitItems.Count < ItemsPoolSize)
            AddItem();
        if (_animators.Count == 0)
            foreach (var character in Characters)
                Prepare(character).Forget();
    }

    async Task Prepare(CharacterUI character)
    {
        character.AddTo(OnDestroyDisposables);
        var animator = await character.LoadAsync(GetOnDestroyCancellationToken());
        await Wait.NextFrame(GetOnDestroyCancellationToken());
        _shop.ObserveOutfitChanges(character.Type).StartWith(Unit.Default)
            .Subscribe(_ => Dress(animator, character.Type)).AddTo(OnDestroyDisposables);
        _animators[character.Type] = animator;
    }

    /// <summary>Puts on the figure what it wears or tries on.</summary>
    void Dress(AgentUIAnimator animator, AgentType character)
    {
        if (!_shop.IsOutfitValid(character))
            return;
        foreach (var slot in _shop.GetAvailableSlots(character))
            if (_shop.GetPreviewOrEquippedItemInSlot(character, slot) is { } item)
                animator.Equip(item);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        FollowPlayer();
        FollowOutfits();
        CoreHub.Events.OnGameEngineStop.AddListener(_shop.StoreEquippedItems).AddTo(OnDeactivateDisposables);
        _isSkinSelectionOpen.Value = false;
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _isSkinSelectionOpen.Value = false;
        _isCharacterChanging = false;
        _interactionBlockers.Value = 0;
        ClearPreview();
        _shop.StoreEquippedItems();
    }

    void FollowPlayer()
    {
        _nameValidator.Value = NameValidator;
        _name.Value = _player.PlayerName.Value;
        _name.Subscribe(name => _player.SetPlayerName(name ?? "")).AddTo(OnDeactivateDisposables);
        _selectMainCharacter.Subscribe(_ => _player.SetCharacter(_character.Value)).AddTo(OnDeactivateDisposables);
        _player.Character.CombineLatest(_character, static (chosen, shown) => chosen == shown).ThrottleToFrameEnd()
            .Subscribe(isMain => _isMainCharacter.Value = isMain).AddTo(OnDeactivateDisposables);
        _currencies.ObserveBalance(CurrencyTypeEnum.Hard).Subscribe(balance => _diamonds.Value = balance).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Keeps the clothes up to date. While they are laid out anew, nothing can be clicked and no state is shown.</summary>
    void FollowOutfits()
    {
        var blockers = _interactionBlockers.Select(static _ => Unit.Default);
        var slots = _selectedSlot.Select(static _ => Unit.Default);
        _character.Subscribe(BeginCharacterChange).AddTo(OnDeactivateDisposables);
        _character.ThrottleToFrameEnd().Subscribe(EndCharacterChange).AddTo(OnDeactivateDisposables);
        _selectedSlot.Subscribe(_ => HandleTabChange()).AddTo(OnDeactivateDisposables);
        blockers.Merge(slots).Subscribe(_ => UpdateInteractivity()).AddTo(OnDeactivateDisposables);

        var outfits = _character.Select(character => _shop.ObserveOutfitChanges(character).StartWith(Unit.Default)).Switch();
        outfits.Merge(slots).Merge(blockers).Subscribe(_ =>
        {
            if (_interactionBlockers.Value > 0)
                return;
            UpdateItemStates();
            UpdateItemSelection();
        }).AddTo(OnDeactivateDisposables);
        outfits.Subscribe(_ => _skinColor.Value = (SkinColor)_shop.GetSkinColor(_character.Value)).AddTo(OnDeactivateDisposables);
        _character.Select(ObserveSkinColor).Switch().Subscribe(_ => HandleSkinChange()).AddTo(OnDeactivateDisposables);
    }

    IObservable<int> ObserveSkinColor(AgentType character) =>
        _shop.ObserveOutfitChanges(character).StartWith(Unit.Default).Select(_ => _shop.GetSkinColor(character)).DistinctUntilChanged();

    void BeginCharacterChange(AgentType character)
    {
        _characterAgentType.Value = character;
        if (_isCharacterChanging)
            return;
        _isCharacterChanging = true;
        _interactionBlockers.Value++;
    }

    void EndCharacterChange(AgentType character)
    {
        _isSkinSelectionOpen.Value = false;
        UpdateSlotTabs();
        ValidateSelectedSlot();
        UpdateTabSelection();
        UpdateAvailableItems();
        UpdateItemSelection();
        Do(AgentUIAnimator.ActionEnum.SkinChange);
        _isCharacterChanging = false;
        _interactionBlockers.Value--;
    }

    void HandleSkinChange()
    {
        _interactionBlockers.Value++;
        UpdateAvailableItems();
        UpdateItemStates();
        UpdateItemSelection();
        Do(AgentUIAnimator.ActionEnum.SkinChange);
        _interactionBlockers.Value--;
    }

    void HandleTabChange()
    {
        ClearPreview();
        UpdateAvailableItems();
        UpdateItemSelection();
        UpdateTabSelection();
    }

    void ClearPreview()
    {
        _shop.ResetPreviewCompletely(AgentType.Waiter);
        _shop.ResetPreviewCompletely(AgentType.Admin);
    }

    void Do(AgentUIAnimator.ActionEnum action)
    {
        if (_animators.TryGetValue(_character.Value, out var animator))
            animator.Do(action);
    }

    void AnimateOutfitChange(OutfitItem item)
    {
        if (Time.UnscaledNow < _nextGesture)
            return;
        _nextGesture = Time.UnscaledNow + GestureSeconds;
        if (!item.HasNoSkins)
            Do(item.Slot.ToAction());
    }
}
