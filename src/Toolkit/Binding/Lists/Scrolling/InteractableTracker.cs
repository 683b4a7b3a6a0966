/*
 * Searches the canvas groups from this object up through its parents, on enabling and on each
 * group or parent change, and keeps the answer for listeners.
 */
using Engine;

namespace Binding;

/// <summary>Tells whether the groups on and above its object leave it usable.</summary>
public sealed class InteractableTracker : Behaviour
{
    public event Action<bool>? OnInteractableStateChanged;

    public bool IsInteractable { get; private set; }

    protected override void OnEnable()
    {
        IsInteractable = FindState();
        // Raised on each enabling, even when the answer is the same; Refresh reports only
        // differences.
        OnInteractableStateChanged?.Invoke(IsInteractable);
    }

    protected override void OnGroupChanged() => Refresh();

    protected override void OnParentChanged() => Refresh();

    void Refresh()
    {
        bool state = FindState();
        if (state == IsInteractable)
            return;
        IsInteractable = state;
        OnInteractableStateChanged?.Invoke(state);
    }

    bool FindState()
    {
        for (var place = Transform; place != null; place = place.Parent)
        {
            var components = place.SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is not CanvasGroup group)
                    continue;
                // Tested before IgnoreParentGroups, so an enabled group that blocks and also
                // ignores its parents still gives false.
                if (group.Enabled && !group.Interactable)
                    return false;
                if (group.IgnoreParentGroups)
                    return true;
            }
        }
        return true;
    }
}
