using Engine;

namespace Services.Notifications;

/// <summary>
/// Lets the game's button in the task bar flash, where the desktop has no service for notices that any program can use. A game without a
/// window has no button, and shows nothing.
/// </summary>
public sealed class TaskBarNotifier : IDesktopNotifier
{
    public bool IsAvailable => true;

    public Task<uint> ShowAsync(string title, string text)
    {
        App.Flash();
        return Task.FromResult(0u);
    }

    /// <summary>Does nothing: the flashing ends when the player looks at the game.</summary>
    public Task CloseAsync(uint id) => Task.CompletedTask;

    public void Dispose() { }
}
