namespace Engine;

/// <summary>
/// A named entry of the frame. Steps run in order, a step's own work before its children.
/// The tree is never changed in place: code reads <see cref="GameLoop.Steps"/>, makes a new tree
/// and hands it back.
/// </summary>
public sealed record FrameStep(Type Id, Action? Run, params FrameStep[] Children);

/// <summary>The names of the built-in steps, in the order in which they run. Only their types are used.</summary>
public static class FrameSteps
{
    /// <summary>Makes input state of the events of window and devices.</summary>
    public sealed class Events;

    /// <summary>Runs none to several times a frame, by <see cref="Time.FixedStep"/>.</summary>
    public sealed class Fixed
    {
        public sealed class Components;

        public sealed class Physics;

        public sealed class Waits;
    }

    public sealed class Update
    {
        /// <summary>Does work posted by other threads, and continues tasks that waited for this step.</summary>
        public sealed class Waits;

        public sealed class Components;

        public sealed class Routines;

        public sealed class Tweens;

        public sealed class Animators;
    }

    public sealed class Late
    {
        public sealed class Components;

        public sealed class Waits;
    }

    /// <summary>The frame's last changes before it is drawn, after all updates.</summary>
    public sealed class AfterUpdates
    {
        /// <summary>Tells that the frame is about to be sent.</summary>
        public sealed class FrameReady;

        /// <summary>Ends what was destroyed during the updates, so that it is not drawn any more.</summary>
        public sealed class Destroy;

        public sealed class ScreenSize;

        public sealed class Layout;

        public sealed class Sound;

        public sealed class Waits;
    }

    public sealed class Draw;

    public sealed class End
    {
        public sealed class Waits;

        public sealed class Destroy;
    }
}
