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

/// <summary>Marks a context that stands in the world and not on the screen.</summary>
public interface I3DContext;

/// <summary>Marks a context that never has the modal shadow behind it.</summary>
public interface IModalShadowIgnore;
