namespace Engine;

/// <summary>
/// A named entry of the frame. Steps run in order, a step's own work before its children.
/// The tree is never changed in place: code reads <see cref="GameLoop.Steps"/>, makes a new tree
/// and hands it back.
/// </summary>
public sealed record FrameStep(Type Id, Action? Run, params FrameStep[] Children);

/// <summary>The names of the built-in steps, in the order in which they run.</summary>
public static class FrameSteps
{
    /// <summary>Window and device events become input state.</summary>
    public static class Events;

    /// <summary>Runs none to several times a frame, by <see cref="Time.FixedStep"/>.</summary>
    public static class Fixed
    {
        public static class Components;

        public static class Physics;

        public static class Waits;
    }

    public static class Update
    {
        /// <summary>Work posted by other threads, and tasks that waited for this step.</summary>
        public static class Waits;

        public static class Components;

        public static class Routines;

        public static class Tweens;

        public static class Animators;
    }

    public static class Late
    {
        public static class Components;

        public static class Waits;
    }

    /// <summary>After all updates: the frame's last changes before it is drawn.</summary>
    public static class AfterUpdates
    {
        /// <summary>The frame is about to be sent.</summary>
        public static class FrameReady;

        public static class ScreenSize;

        public static class Layout;

        public static class Waits;
    }

    public static class Draw;

    public static class End
    {
        public static class Waits;

        public static class Destroy;
    }
}
