using Engine;
using Game.Tutorial;
using SVCore;

namespace Game.Ui;

/// <summary>The pointer's way to the game's windows. Lessons and closed input take away what they do not let through.</summary>
public sealed class FilteredUiRaycaster : InterfaceRaycaster
{
    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        var first = hits.Count;
        base.Raycast(e, hits);
        var isInputOpen = CoreHub.Input is { InputEnabled: true };
        if (isInputOpen && !InputLockFilter.IsActive)
            return;
        for (var i = hits.Count - 1; i >= first; i--)
            if (hits[i].Object is { } hit && !(isInputOpen ? InputLockFilter.IsAllowed(hit) : InputLockFilter.IsAlwaysAllowed(hit)))
                hits.RemoveAt(i);
    }
}
