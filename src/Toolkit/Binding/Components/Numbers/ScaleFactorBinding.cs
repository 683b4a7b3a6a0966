using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Makes its rectangle larger by a part of itself: 0.2 is a fifth more.</summary>
public class ScaleFactorBinding : BaseBinding
{
    /// <summary>About the seconds of the game that a change takes.</summary>
    public float SmoothTime = 1;

    SmoothValue _factor;

    protected override void OnValueUpdated(bool instant)
    {
        _factor.Aim(Property);
        _factor.Snaps |= IsForcedUpdate;
    }

    protected override void OnLateUpdate()
    {
        if (_factor.Advance(SmoothTime))
            Transform.LocalScale = new Vector3(1 + _factor.Current, 1 + _factor.Current, 1);
    }
}
