namespace Services.Notifications;

/// <summary>The part of the desktop that shows notices beside all windows.</summary>
public interface IDesktopNotifier : IDisposable
{
    /// <returns>What it is taken back by. The task fails when nobody shows notices here.</returns>
    Task<uint> ShowAsync(string title, string text);

    Task CloseAsync(uint id);
}
