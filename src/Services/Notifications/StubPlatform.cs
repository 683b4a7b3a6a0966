using System.Threading;

namespace Services.Notifications;

/// <summary>A platform that shows no notices.</summary>
public sealed class StubPlatform(bool isSupported) : INotificationPlatform
{
    public bool IsSupported => isSupported;

    public void Initialize() { }

    public ExtendedPermissionStatus GetPermissionStatus() =>
        isSupported ? ExtendedPermissionStatus.Granted : ExtendedPermissionStatus.DeniedOnce;

    public Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token) => Task.FromResult(GetPermissionStatus());

    public int Schedule(string title, string text, DateTime time) => 0;

    public void Cancel(int id) { }

    public void CancelAll() { }

    public void CancelDelivered(int id) { }

    public void CancelAllDelivered() { }
}
