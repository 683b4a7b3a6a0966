using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Reminds a player who is away that the season ends tonight.</summary>
public sealed class BattlePassNotificationsContext : BaseDataContext
{
    [InjectMark] readonly BattlepassModel _model = null!;
    [InjectMark] readonly NotificationsContext _notifications = null!;

    static readonly TimeSpan _beforeEnd = TimeSpan.FromHours(5);

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.Season.Subscribe(Plan).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan(_model.Season.Value)).AddTo(OnDeactivateDisposables);
    }

    void Plan(EventSeason<BattlepassConfig> season)
    {
        if (!season.IsActive)
        {
            _notifications.CancelOfType(NotificationType.BattlePassEnds);
            return;
        }
        var end = DateTime.SpecifyKind(season.End, DateTimeKind.Utc);
        _notifications.Schedule(NotificationRequest.Create(NotificationType.BattlePassEnds, end - _beforeEnd, end,
            LocKeys.LocalNotifications.BattlePassEndTitle.Localize(), LocKeys.LocalNotifications.BattlePassEndBody.Localize()));
    }
}
