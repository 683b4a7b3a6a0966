using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Tells the property where its object is, so that others can find it.</summary>
public class TransformBinding : TellingBinding<TransformProperty, Transform>
{
    protected override Transform Told => Transform;

    protected override void OnEnable() => Tell();
}
