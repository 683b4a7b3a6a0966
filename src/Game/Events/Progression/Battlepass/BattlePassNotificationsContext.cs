using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Reminds a player who is away that the season ends tonight.</summary>
public sealed class BattlePassNotificationsContext : BaseDataContext
{
    static readonly TimeSpan _beforeEnd = TimeSpan.FromHours(5);

    protected override void OnActivate()
    {
        base.OnActivate();
        var (season, notifications) = (CoreHub.Models.Get<BattlepassModel>().Season, GetContext<NotificationsContext>());
        season.Subscribe(Plan).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan(season.Value)).AddTo(OnDeactivateDisposables);

        void Plan(EventSeason<BattlepassConfig> current)
        {
            if (!current.IsActive)
            {
                notifications.CancelOfType(NotificationType.BattlePassEnds);
                return;
            }
            var end = DateTime.SpecifyKind(current.End, DateTimeKind.Utc);
            notifications.Schedule(NotificationRequest.Create(NotificationType.BattlePassEnds, end - _beforeEnd, end,
                LocKeys.LocalNotifications.BattlePassEndTitle.Localize(), LocKeys.LocalNotifications.BattlePassEndBody.Localize()));
        }
    }
}
