using System.Threading;
using Engine;
using Game;
using Services.Notifications;

namespace DevTools.Gallery;

/// <summary>Shows a notice on this computer's desktop, two seconds after the start. A click on it brings the window back.</summary>
static class NoticePage
{
    [DrawnAs("notice")]
    static void Show()
    {
        var desktop = new DesktopNotificationPlatform();
        desktop.Initialize();
        desktop.RequestPermissionsAsync(CancellationToken.None).Forget();
        var title = LocKeys.LocalNotifications.OrderDeliveredTitle.Localize();
        var text = LocKeys.LocalNotifications.OrderDeliveredBody.Localize();
        desktop.Schedule(title, text, Calendar.Now.AddSeconds(2));
    }
}
