using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Progression;
using Game.World;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>What is on its way to the restaurant, beside the main menu. What has arrived opens by itself as soon as nothing else is shown.</summary>
public sealed class UIDeliveryListContext : BaseUIContext
{
    /// <summary>For a look at the new equipment in the room, before and after it has been unpacked.</summary>
    const float SecondsToLook = 1;

    readonly ListProperty<DeliveryListElement> _deliveries = new();
    EnhancementsContext _enhancements = null!;

    public sealed class DeliveryListElement : BaseListElementData
    {
        readonly BoolProperty _isReady = new();
        readonly FloatProperty _progress = new();
        readonly StringProperty _timeLeft = new("");
        readonly SpriteProperty _icon = new();
        long _shownSeconds = -1;

        public DeliveryListElement() : this("") { }

        public DeliveryListElement(string id) => Id = id;

        public string Id { get; }

        public Sprite? Icon { set => _icon.Value = value; }

        /// <param name="seconds">Until it arrives.</param>
        /// <param name="period">Of the whole way.</param>
        public void SetTimeLeft(long seconds, long period)
        {
            if (seconds == _shownSeconds)
                return;
            _shownSeconds = seconds;
            _isReady.Value = seconds < 1;
            _progress.Value = seconds < 1 || period < 1 ? 1 : 1 - (float)seconds / period;
            _timeLeft.Value = seconds < 1 ? "" : TimeLeftFormatter.FormatClock(seconds);
        }
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _enhancements = GetContext<EnhancementsContext>();
        _enhancements.DeliveredEnhancements.CountValue.Subscribe(_ => ShowDeliveries()).AddTo(OnDeactivateDisposables);
        var clock = CoreHub.TimeController;   // which may go before the window when the game ends
        clock.OnPerSecondUpdateEvent += OpenWhatHasArrived;
        OnDeactivateDisposables.Add(System.Reactive.Disposables.Disposable.Create(() => clock.OnPerSecondUpdateEvent -= OpenWhatHasArrived));
    }

    protected override void OnUpdate()
    {
        foreach (var delivery in _deliveries)
            ShowTime(delivery);
    }

    void ShowTime(DeliveryListElement delivery) =>
        delivery.SetTimeLeft((long)_enhancements.GetRemainingDeliveryTime(delivery.Id), (long)_enhancements.GetEnhancementState(delivery.Id).DeliveryDuration.TotalSeconds);

    void ShowDeliveries()
    {
        _deliveries.Clear();
        foreach (var config in _enhancements.DeliveredEnhancements)
        {
            var delivery = new DeliveryListElement(config.Id);
            delivery.OnClick += _ => ProcessDeliveryClick(delivery);
            ShowTime(delivery);
            _deliveries.Add(delivery);
            LoadIconAsync(delivery, _enhancements.GetNextLevel(config)).Forget();
        }
    }

    static async Task LoadIconAsync(DeliveryListElement delivery, EnhancementLevelData level) =>
        delivery.Icon = await (level.GetFirstTargetLevel()?.LoadIcon(IconSize.Large) ?? Task.FromResult<Sprite?>(null));

    void ProcessDeliveryClick(DeliveryListElement delivery)
    {
        if (IsStatesBusy)
            return;
        if (_enhancements.IsEnhancementDelivered(delivery.Id))
        {
            SwitchState<OrderDeliveredState>(addToStack: true);
            return;
        }
        SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData(delivery.Id));
        SwitchState<EnhancementShopState>(addToStack: true);
    }

    void OpenWhatHasArrived()
    {
        // The shop may itself be what is being presented.
        var isShopping = CoreHub.States.Current is EnhancementShopState;
        if (IsStatesBusy || !_enhancements.HasAnyDelivered || !GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: isShopping, typeof(EnhancementShopState)))
            return;
        SwitchState<OrderDeliveredState>(addToStack: true);
        if (isShopping)
            ReturnToShopAsync(GetOnDestroyCancellationToken()).Forget();
    }

    /// <summary>The box has called him away. When he has seen in the room what was in it, he goes on where he was, unless he has something else to do.</summary>
    static async Task ReturnToShopAsync(CancellationToken token)
    {
        await CoreHub.States.WaitForState<MainMenuState>(token);
        await Wait.UnscaledSeconds(SecondsToLook, token);
        await GetContext<RestaurantContext>().WaitForEquipmentUpgradeAsync().WaitAsync(token);
        await Wait.UnscaledSeconds(SecondsToLook, token);
        if (StatesManager.IsSettledIn<MainMenuState>() && GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: false))
            SwitchState<EnhancementShopState>(addToStack: true);
    }
}
