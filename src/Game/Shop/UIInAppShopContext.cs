using System.Linq;
using System.Reactive;
using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Ui;
using Game.World;
using Services.Ads;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>The shelf of the shop: first the lots with several things, then those with a single one.</summary>
public sealed class UIInAppShopContext : ReturningContext, IInAppShopView
{
    [InjectMark] readonly AdsManager _ads = null!;
    [InjectMark] readonly BoostsModel _boosts = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly MonetizationPlanContext _plans = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;
    [InjectMark] readonly ShopModel _shop = null!;

    [Authored] EventReference _openSound = default;

    readonly ListProperty<LotElement> _setLots = new(), _commonLots = new();
    readonly BoolProperty _isAdReady = new(), _isFreeAds = new(), _isNoAdsOfferAvailable = new();
    readonly CommandProperty _showNoAdsOffer = new();
    readonly InstantFloatProperty _normalizedScrollPosition = new();
    readonly TransformProperty _scrollViewport = new(), _scrollViewportLeftSide = new(), _primarySegmentStartPosition = new();
    readonly CompositeDisposable _lotDisposables = [];

    /// <summary>A further thing in a lot that holds several.</summary>
    public sealed class RewardElement : BaseListElementData
    {
        readonly BoolProperty _isEnabled = new();
        readonly SpriteProperty _icon = new();
        readonly StringProperty _count = new("");

        public void Show(RewardAmount reward)
        {
            _icon.Value = reward.Icon;
            _count.Value = reward.AmountText;
            _isEnabled.Value = true;
        }

        public void Hide() => _isEnabled.Value = false;
    }

    /// <summary>A lot on the shelf.</summary>
    public sealed class LotElement : BaseListElementData
    {
        public enum ButtonTypeEnum
        {
            None = -1,
            InApp = 0,
            Currency = 1,
            Ads = 2,
            Free = 3,
        }

        readonly SpriteProperty _icon = new(), _rewardIcon = new(), _priceIcon = new();
        readonly LocalizedStringProperty _title = new();
        readonly StringProperty _price = new(""), _rewardCount = new(""), _cooldown = new();
        readonly BoolProperty _isReward = new(), _isEnabled = new(), _isOnShelf = new(), _isVisibleAdsThresholdCounter = new();
        readonly BoolProperty _isInAppPrice = new(), _isAdsPrice = new(), _isFreePrice = new();
        readonly ListProperty<RewardElement> _rewards = new();
        readonly IntProperty _headerColorVariant = new(), _adsLeft = new();
        readonly EnumProperty<OfferFeature> _features = new();
        readonly TransformProperty _buyButton = new(), _view = new();

        public OfferLot? Config { get; private set; }

        public ButtonTypeEnum ButtonType { get; private set; } = ButtonTypeEnum.None;

        public Transform? BuyButton => _buyButton.Value;

        public Transform? View => _view.Value;

        public string Cooldown { set => _cooldown.Value = value; }

        public int AdsLeft { set => _adsLeft.Value = value; }

        public Sprite? Icon { set => _icon.Value = value; }

        /// <param name="isOnShelf">The player can use the whole lot. Until then it has its place, but is not for sale.</param>
        public void Show(OfferLot lot, CurrencyModel currencies, bool isOnShelf)
        {
            Config = lot;
            _title.Value = lot.LocalizedName == "" ? default : LocalizationKeys.ToLocalizedString(lot.LocalizedName);
            _price.Value = lot.PriceText();
            _priceIcon.Value = lot.PriceIcon(currencies);
            _headerColorVariant.Value = (int)lot.HeaderColor;
            _features.Value = lot.Feature;
            _isVisibleAdsThresholdCounter.Value = lot.Price is { Kind: PriceKind.RewardedAd, AmountValue: > 0 };
            ShowRewards(lot.Rewards);
            SetButton(lot.Price switch
            {
                { IsFree: true } => ButtonTypeEnum.Free,
                { Kind: PriceKind.Currency } => ButtonTypeEnum.Currency,
                { Kind: PriceKind.RewardedAd } => ButtonTypeEnum.Ads,
                _ => ButtonTypeEnum.InApp,
            });
            _cooldown.Value = null;
            _isEnabled.Value = true;
            _isOnShelf.Value = isOnShelf;
        }

        public void Hide()
        {
            _isEnabled.Value = false;
            _isOnShelf.Value = false;
            Config = null;
        }

        void ShowRewards(IReadOnlyList<RewardAmount> rewards)
        {
            _isReward.Value = rewards.Count == 1;
            if (rewards.Count > 0)
            {
                _rewardIcon.Value = rewards[0].Icon;
                _rewardCount.Value = rewards[0].AmountText;
            }
            while (_rewards.Count < rewards.Count - 1)
                _rewards.Add(new());
            for (var i = 0; i < _rewards.Count; i++)
            {
                if (i + 1 < rewards.Count)
                    _rewards[i].Show(rewards[i + 1]);
                else
                    _rewards[i].Hide();
            }
        }

        void SetButton(ButtonTypeEnum type)
        {
            ButtonType = type;
            _isInAppPrice.Value = type is ButtonTypeEnum.InApp or ButtonTypeEnum.Currency;
            _isAdsPrice.Value = type == ButtonTypeEnum.Ads;
            _isFreePrice.Value = type == ButtonTypeEnum.Free;
        }
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.SoundController.Play2DSound(_openSound);
        GetState<InAppShopState>().Data.View = this;
        _ads.IsRewardedReadyProp.Subscribe(isReady => _isAdReady.Value = isReady).AddTo(OnDeactivateDisposables);
        _ads.IsFreeAdsProp.Subscribe(isFree => _isFreeAds.Value = isFree).AddTo(OnDeactivateDisposables);
        _plans.ObserveOfferAvailability.Subscribe(isAvailable => _isNoAdsOfferAvailable.Value = isAvailable).AddTo(OnDeactivateDisposables);
        _showNoAdsOffer.Subscribe(_ => ShowNoAdsOffer()).AddTo(OnDeactivateDisposables);
        ShowLots();
        _normalizedScrollPosition.SetInstant(0);
        SayWhyHeIsHere(GetState<InAppShopState>().Data);
    }

    protected override void OnDeactivate()
    {
        GetState<InAppShopState>().Data.View = null;
        _lotDisposables.Clear();
        base.OnDeactivate();
    }

    static void ShowNoAdsOffer()
    {
        if (IsStatesBusy)
            return;
        OpenState<NoAdsOfferState>(new NoAdsOfferState.StateData { PauseGame = GetState<InAppShopState>().Data.PauseGame });
    }

    void ShowLots()
    {
        _lotDisposables.Clear();
        var sets = 0;
        var single = 0;
        foreach (var lot in _databases.TradesDB.Offers.Items)
            Show(lot, lot.Rewards.Count > 1 ? ElementAt(_setLots, sets++) : ElementAt(_commonLots, single++));
        HideFrom(_setLots, sets);
        HideFrom(_commonLots, single);
    }

    LotElement ElementAt(ListProperty<LotElement> list, int index)
    {
        if (index == list.Count)
        {
            var element = new LotElement();
            element.OnClick += _ => OnClickLot(element);
            list.Add(element);
        }
        return list[index];
    }

    static void HideFrom(ListProperty<LotElement> list, int first)
    {
        for (var i = first; i < list.Count; i++)
            list[i].Hide();
    }

    void Show(OfferLot lot, LotElement element)
    {
        element.Show(lot, _currencies, isOnShelf: lot.PacketRewards.All(CanBeUsed));
        LoadIcon(lot, element).Forget();
        if (element.ButtonType == LotElement.ButtonTypeEnum.Ads)
            FollowAds(lot, element);
    }

    /// <summary>True when the player can use a reward now. Some boosts open later.</summary>
    bool CanBeUsed(CurrencyAmount reward)
    {
        var boost = CurrencyTypeHelpers.BoostTypeOf(reward.Currency);
        return boost == BoostTypeEnum.Unknown || _boosts.GetState(boost).IsUnlocked;
    }

    async Task LoadIcon(OfferLot lot, LotElement element)
    {
        var handle = lot.Icon.LoadAsync();
        _lotDisposables.Add(Disposable.Create(handle.Release));
        var icon = await handle.Task;
        if (element.Config == lot)
            element.Icon = icon;
    }

    /// <summary>Shows how many advertisements can be watched for a lot, and after the last one how long it rests.</summary>
    void FollowAds(OfferLot lot, LotElement element)
    {
        var stamps = _shop.ObserveStamp(lot.Id);
        stamps.Subscribe(stamp => element.AdsLeft = Math.Max(0, _shop.MaxSequentialAds - stamp.Count)).AddTo(_lotDisposables);
        stamps.Select(ObserveRest).Switch().DistinctUntilChanged().Subscribe(rest => element.Cooldown = rest!).AddTo(_lotDisposables);
    }

    /// <summary>How long a lot still rests, as the player reads it; null while it can be had.</summary>
    IObservable<string?> ObserveRest(PurchaseCountStamp stamp)
    {
        if (stamp.Count < _shop.MaxSequentialAds)
            return Observable.Return<string?>(null);
        return FrameStreams.EveryUpdate.StartWith(Unit.Default)
            .Select(_ => (float)Math.Ceiling((stamp.Time.AddSeconds(_shop.AdsCooldown) - CoreHub.Time.Now).TotalSeconds))
            .DistinctUntilChanged()   // a new text only once a second
            .Select(static seconds => seconds > 0 ? TimeLeftFormatter.FormatClock(seconds) : null);
    }

    void OnClickLot(LotElement element)
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || element.Config is not { } lot)
            return;
        switch (element.ButtonType)
        {
            case LotElement.ButtonTypeEnum.Currency when !_currencies.Has(lot.Price.Amount):
                CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
                SayWhatIsMissing(lot.Price.CurrencyType, element.BuyButton, PopupOrientation.Above);
                break;
            case LotElement.ButtonTypeEnum.Ads when !_shop.CanWatchAd(lot.Id):
                CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
                break;
            case LotElement.ButtonTypeEnum.Ads when !_isAdReady.Value:
                CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
                BuyWhenAdIsReady(lot).Forget();
                break;
            case LotElement.ButtonTypeEnum.Free:
                CoreHub.SoundController.PlayUISound(UISoundType.Get);
                ShowRewards(_purchases.RedeemRewards(lot.Rewards, GenericOperationSource.InAppShop));
                break;
            case LotElement.ButtonTypeEnum.None:
                break;
            default:
                Buy(lot);
                break;
        }
    }

    async Task BuyWhenAdIsReady(OfferLot lot)
    {
        if (await UnavailableAdState.WaitForAdAsync(GetState<InAppShopState>().Data.PauseGame))
            Buy(lot);
    }

    void Buy(OfferLot lot) => _purchases.BuyAndRedeem(lot, GenericOperationSource.InAppShop, rewards =>
    {
        CoreHub.SoundController.PlayUISound(lot.IsPaid() ? UISoundType.Pay : UISoundType.Get);
        ShowRewards(rewards);
    });

    /// <summary>Tells a player who could not pay elsewhere why he has been led here.</summary>
    static void SayWhyHeIsHere(InAppShopState.StateData data)
    {
        if (data.Missing is not { } currency)
            return;
        data.Missing = null;
        SayWhatIsMissing(currency, ParticleTargetController.GetTarget(currency).Component?.Transform, PopupOrientation.Below);
    }

    static void SayWhatIsMissing(CurrencyTypeEnum currency, Transform? place, PopupOrientation side)
    {
        if (place == null)
            return;
        var text = currency switch
        {
            CurrencyTypeEnum.Hard => LocKeys.Common.NotEnoughCrystals,
            CurrencyTypeEnum.Soft => LocKeys.Common.NotEnoughSoft,
            _ => LocKeys.Common.NotEnoughGeneric,
        };
        UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(place), side, text.Localize()));
    }

    /// <summary>Shows what the player has got, unless he has left the shop before the store answered.</summary>
    static void ShowRewards(IReadOnlyList<RewardAmount.ResolvedReward> rewards)
    {
        if (rewards.Count == 0 || !CoreHub.States.HaveStateOnStack<InAppShopState>())
            return;
        var pauseGame = GetState<InAppShopState>().Data.PauseGame;
        RewardState.Show(new(RewardState.MakeEntries(rewards), RewardSource.Golden, pauseGame: pauseGame));
    }

    Transform[] IInAppShopView.GetAdProducts() =>
    [
        .. _commonLots.Where(static lot => lot is { Config: not null, ButtonType: LotElement.ButtonTypeEnum.Ads })
            .Select(static lot => lot.View).OfType<Transform>(),
    ];

    async Task IInAppShopView.ShowSegmentAsync(ShopSegment segment, CancellationToken token)
    {
        if (segment == ShopSegment.None)
            return;
        var start = _normalizedScrollPosition.Value;
        var target = segment == ShopSegment.Sets ? 0 : StartOfProducts();
        for (var time = 0f; time < 1;)
        {
            time += Time.UnscaledDelta;
            _normalizedScrollPosition.SetInstant(start + Math.Min(MathF.Sqrt(time), 1) * (target - start));
            await Wait.NextFrame(token);
        }
    }

    /// <summary>Where the shelf has to stand so that the single things begin at its left side.</summary>
    float StartOfProducts()
    {
        if (_scrollViewport.Value is not RectTransform viewport || _primarySegmentStartPosition.Value is not RectTransform products)
            return 1;
        if (products.Parent is not RectTransform content)
            return 1;
        var hidden = content.Rect.Width - viewport.Rect.Width;
        if (hidden <= 0)
            return 0;
        var start = content.ToLocalPoint(products.ToWorldPoint(new(products.Rect.X, 0, 0))).X - content.Rect.X;
        return Math.Clamp(start / hidden, 0, 1);
    }
}
