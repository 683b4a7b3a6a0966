using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Progression;

/// <summary>Tells the player when the last delivery has arrived that is on its way to any of his restaurants.</summary>
public sealed class EnhancementNotificationsContext : BaseDataContext
{
    [InjectMark] readonly EnhancementsContext _enhancements = null!;
    [InjectMark] readonly NotificationsContext _notifications = null!;

    readonly Dictionary<string, DateTime> _arrivalTimes = [];

    protected override void OnActivate()
    {
        base.OnActivate();
        _arrivalTimes.Clear();
        Plan();
        foreach (var config in _enhancements.DeliveredEnhancements)
            Follow(config);
        _enhancements.DeliveredEnhancements.Added.Subscribe(added => Follow(added.Value)).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan()).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Follows a delivery, even when another restaurant opens and it leaves the list of the context.</summary>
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
        if (latest == now)
            return;
        latest = DateTime.SpecifyKind(latest, DateTimeKind.Utc);
        _notifications.Schedule(NotificationRequest.Create(NotificationType.EquipmentDelivered, latest, DefaultSlotType.LunchBreak,
            LocKeys.LocalNotifications.OrderDeliveredTitle.Localize(), LocKeys.LocalNotifications.OrderDeliveredBody.Localize()));
    }
}
