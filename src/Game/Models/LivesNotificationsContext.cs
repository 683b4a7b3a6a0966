using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Models;

/// <summary>Tells a player who had no life left that he can play again.</summary>
public sealed class LivesNotificationsContext : BaseDataContext
{
    protected override void OnActivate()
    {
        base.OnActivate();
        var (player, notifications) = (CoreHub.Models.Get<PlayerModel>(), GetContext<NotificationsContext>());
        player.Lives.Subscribe(Plan).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan(player.Lives.Value)).AddTo(OnDeactivateDisposables);

        void Plan(int lives)
        {
            if (lives >= player.MaxLives)
                notifications.CancelOfType(NotificationType.LivesRefill);
            else if (lives == 0)
                notifications.Schedule(NotificationRequest.Create(NotificationType.LivesRefill, Calendar.Now.AddSeconds(player.SecondsToNextLife), DefaultSlotType.LunchBreak,
                    LocKeys.LocalNotifications.LivesRestoredTitle.Localize(), LocKeys.LocalNotifications.LivesRestoredBody.Localize()));
        }
    }
}
