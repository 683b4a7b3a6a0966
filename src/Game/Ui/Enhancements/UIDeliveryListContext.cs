using Binding;
using Engine;
using Game.Progression;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Shows beside the main menu what is on its way to the restaurant. What has arrived opens by itself as soon as nothing else is shown.
/// </summary>
public sealed class UIDeliveryListContext : BaseUIContext
{
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly UnaskedWindowsContext _unasked = null!;

    readonly ListProperty<DeliveryListElement> _deliveries = new();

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

        /// <param name="seconds">The time until the delivery arrives.</param>
        /// <param name="period">The seconds that the whole delivery takes.</param>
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
        _enhancements.DeliveredEnhancements.CountValue.Subscribe(_ => ShowDeliveries()).AddTo(OnDeactivateDisposables);
        CoreHub.TimeController.EachSecond(OpenWhatHasArrived).AddTo(OnDeactivateDisposables);
    }

    protected override void OnUpdate()
    {
        foreach (var delivery in _deliveries)
            ShowTime(delivery);
    }

    void ShowTime(DeliveryListElement delivery)
    {
        var left = _enhancements.GetRemainingDeliveryTime(delivery.Id);
        var period = _enhancements.GetEnhancementState(delivery.Id).DeliveryDuration.TotalSeconds;
        delivery.SetTimeLeft((long)left, (long)period);
    }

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
        delivery.Icon = await level.LoadIconAsync();

    void ProcessDeliveryClick(DeliveryListElement delivery)
    {
        if (IsStatesBusy)
            return;
        if (_enhancements.IsEnhancementDelivered(delivery.Id))
        {
            OpenBox();
            return;
        }
        OpenState<EnhancementShopState>(new EnhancementShopState.ShopData(delivery.Id));
    }

    void OpenWhatHasArrived()
    {
        if (!IsStatesBusy && _enhancements.HasAnyDelivered && GetState<MainMenuState>().IsAutoWindowsAllowed(ignoreScheduler: false))
            _unasked.Open(OpenBox, isLast: true);
    }

    static void OpenBox() => DeliveryGuide.OpenBox(DeliveryGuide.ToMenu);
}
