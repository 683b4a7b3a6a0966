namespace SVCore;

/// <summary>A context that moves while it comes and goes.</summary>
public interface IAnimatedContext
{
    bool AnimationsInProgress { get; }

    bool ShowInProgress { get; }

    bool HideInProgress { get; }
}

/// <summary>A context with flags of its own, added to those of every request.</summary>
public interface IFlaggedContext
{
    ContextActionFlags OwnActivationFlags { get; }

    ContextActionFlags OwnDeactivationFlags { get; }
}

/// <summary>The context stands in the world and not on the screen.</summary>
public interface I3DContext;

/// <summary>The modal shadow never lies under this context.</summary>
public interface IModalShadowIgnore;
