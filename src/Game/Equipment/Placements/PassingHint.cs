using Engine;
using SVCore;

namespace Game.Equipment;

/// <summary>A hint that hangs over a view for some seconds, and never twice at once.</summary>
public sealed class PassingHint
{
    const int HintsAtOnce = 16;
    const float Seconds = 3;

    UIFloatingHint? _shown;

    public void HangOver(UIFloatingHint? template, Transform point)
    {
        if (_shown != null)
            return;
        _shown = PlacementHints.Of(template, HintsAtOnce).HangOver(point, seconds: Seconds);
        _shown?.OnReleasing += _ => _shown = null;   // somebody else may get it next
    }

    public void Release() => _shown?.Release();
}
