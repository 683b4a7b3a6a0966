using Engine;
using Game.Background;
using Services.Notifications;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Models;

/// <summary>Tells a player who had no life left that he can play again.</summary>
public sealed class LivesNotificationsContext : BaseDataContext
{
    [InjectMark] readonly PlayerModel _player = null!;
    [InjectMark] readonly NotificationsContext _notifications = null!;

    protected override void OnActivate()
    {
        base.OnActivate();
        _player.Lives.Subscribe(Plan).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => Plan(_player.Lives.Value)).AddTo(OnDeactivateDisposables);
    }

    void Plan(int lives)
    {
        if (lives >= _player.MaxLives)
            _notifications.CancelOfType(NotificationType.LivesRefill);
        else if (lives == 0)
            _notifications.Schedule(NotificationRequest.Create(
                NotificationType.LivesRefill,
                Calendar.Now.AddSeconds(_player.SecondsToNextLife),
                DefaultSlotType.LunchBreak,
                LocKeys.LocalNotifications.LivesRestoredTitle.Localize(),
                LocKeys.LocalNotifications.LivesRestoredBody.Localize()));
    }
}
