namespace SVCore;

/// <summary>The arguments of the framework's own events.</summary>
public static class CoreEventArgs
{
    /// <summary>The one argument of all events that have nothing to say but their name.</summary>
    public static readonly EmptyArgs Empty = new();

    public sealed class EmptyArgs : IEventArgs;

    public sealed class ValueArgs(bool value) : IEventArgs
    {
        public bool Value { get; } = value;
    }

    public sealed class StateSwitchArgs(BaseState? oldState, BaseState newState) : IEventArgs
    {
        /// <summary>The state that the player has left; null at the start of the game.</summary>
        public BaseState? OldState { get; } = oldState;

        public BaseState NewState { get; set; } = newState;
    }

    /// <summary>Sizes of the screen in pixels.</summary>
    public sealed class ResolutionArgs(int oldWidth, int oldHeight, int newWidth, int newHeight) : IEventArgs
    {
        public int OldWidth { get; set; } = oldWidth;
        public int OldHeight { get; } = oldHeight;
        public int NewWidth { get; } = newWidth;
        public int NewHeight { get; } = newHeight;
    }
}
