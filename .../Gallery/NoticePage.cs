using System.Threading;
using Engine;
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
        desktop.Schedule(LocKeys.LocalNotifications.OrderDeliveredTitle.Localize(), LocKeys.LocalNotifications.OrderDeliveredBody.Localize(), Calendar.Now.AddSeconds(2));
    }
}
