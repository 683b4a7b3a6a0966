namespace SVCore;

[Flags]
public enum ContextFlags
{
    None = 0,

    /// <summary>The context stays loaded when it is hidden and when the state changes.</summary>
    KeepAlive = 1,

    /// <summary>Requests to hide the context are ignored.</summary>
    KeepVisible = 2,
}

public enum ContextActionType
{
    None = 0,
    Activate = 1,
    Deactivate = 2,
}

/// <summary>How a context is shown or hidden.</summary>
[Flags]
public enum ContextActionFlags
{
    None = 0,

    /// <summary>The context itself is not told.</summary>
    Silent = 2,

    /// <summary>The context's object stays as it is, on or off.</summary>
    DontSwitchSceneObject = 4,

    /// <summary>The request waits until no window moves any more.</summary>
    AfterAllAnimations = 8,

    /// <summary>The request does not wait until the context has come or gone: that is completed at once.</summary>
    Force = 16,

    NoAnimation = 32,

    /// <summary>The context sounds like an opening or closing window, and raises the events of the same names.</summary>
    ShowHideSound = 64,
}

/// <summary>What has become of a request to show or hide a context.</summary>
public enum ContextActionState
{
    /// <summary>There was nothing to do.</summary>
    None = 0,

    Started = 1,

    /// <summary>The context is active, or no longer; it may still be moving.</summary>
    Processed = 2,

    Finished = 3,
}

/// <summary>A request that waits for the next flush. Another request for the same context changes it.</summary>
sealed class ContextAction(Type contextType)
{
    public Type ContextType { get; } = contextType;
    public ContextActionType ActionType { get; private set; }
    public ContextActionFlags ActionFlags { get; private set; }
    public Action? Callback { get; private set; }
    public Action<ContextActionState>? OnStateChanged { get; private set; }

    /// <summary>Makes another request of this one. The callbacks of the earlier caller are dropped.</summary>
    public void Change(ContextActionType type, ContextActionFlags flags, Action? callback, Action<ContextActionState>? onStateChanged)
    {
        ActionFlags = type == ActionType ? ActionFlags | flags : flags;
        ActionType = type;
        Callback = callback;
        OnStateChanged = onStateChanged;
    }
}
