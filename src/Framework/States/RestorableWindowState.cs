namespace SVCore;

/// <summary>A state that shows one window, which is built from a record.</summary>
public abstract class RestorableWindowState<TWindow> : BaseRestorableState where TWindow : BaseContext
{
    protected override void OnPreload() => Preload<TWindow>();

    protected override void OnEnableState() => Activate<TWindow>();

    protected override void OnDisableState() => Deactivate<TWindow>();
}
