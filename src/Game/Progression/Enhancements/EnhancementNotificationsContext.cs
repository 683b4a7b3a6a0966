using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Progression;

/// <summary>Tells the player when the last of the deliveries that are on their way has arrived, in whichever restaurant.</summary>
public sealed class EnhancementNotificationsContext : BaseDataContext
{
    readonly Dictionary<string, DateTime> _arrivalTimes = [];
    EnhancementsContext _enhancements = null!;
    NotificationsContext _notifications = null!;

    protected override void OnActivate()
    {
        base.OnActivate();
        (_enhancements, _notifications) = (GetContext<EnhancementsContext>(), GetContext<NotificationsContext>());
        _arrivalTimes.Clear();
        Plan();
        foreach (var config in _enhancements.DeliveredEnhancements)
            Follow(config);
        _enhancements.DeliveredEnhancements.Added.Subscribe(added => Follow(added.Value)).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan()).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Also after it has left the list, which only knows the restaurant that is open.</summary>
    void Follow(EnhancementConfig config)
    {
        if (!_arrivalTimes.TryAdd(config.Id, DateTime.MinValue))
            return;
        _enhancements.ObserveEnhancementState(config.Id).Subscribe(state =>
        {
            _arrivalTimes[config.Id] = state.DeliveryEnd;
            Plan();
        }).AddTo(OnDeactivateDisposables);
    }

    void Plan()
    {
        _notifications.CancelOfType(NotificationType.EquipmentDelivered);
        var now = Calendar.UtcNow;
        var latest = now;
        foreach (var time in _arrivalTimes.Values)
            if (time > latest)
                latest = time;
        if (latest > now)
            _notifications.Schedule(NotificationRequest.Create(NotificationType.EquipmentDelivered, DateTime.SpecifyKind(latest, DateTimeKind.Utc), DefaultSlotType.LunchBreak,
                LocKeys.LocalNotifications.OrderDeliveredTitle.Localize(), LocKeys.LocalNotifications.OrderDeliveredBody.Localize()));
    }
}
