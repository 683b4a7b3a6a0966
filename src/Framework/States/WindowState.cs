/*
 * Hands TWindow to the inherited helper of each hook, so an override must call base to keep that
 * step.
 */
namespace SVCore;

/// <summary>A state that shows one window.</summary>
public abstract class WindowState<TWindow> : BaseState where TWindow : BaseContext
{
    protected override void OnPreload() => Preload<TWindow>();

    protected override void OnActivate() => Activate<TWindow>();

    protected override void OnDeactivate() => Deactivate<TWindow>();
}
