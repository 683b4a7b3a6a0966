namespace Services.Notifications;

/// <summary>The part of the desktop that shows notices beside all windows.</summary>
public interface IDesktopNotifier : IDisposable
{
    /// <summary>True when the desktop has said that it shows notices. To find out takes a moment.</summary>
    bool IsAvailable { get; }

    /// <returns>The number for <see cref="CloseAsync"/>. The task fails when the desktop shows no notices.</returns>
    Task<uint> ShowAsync(string title, string text);

    Task CloseAsync(uint id);
}
