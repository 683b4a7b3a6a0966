using Core.Bindings.Components;

namespace Binding;

/// <summary>Tells the property where its object is, so that others can find it.</summary>
public class TransformBinding : BaseBinding<TransformProperty>
{
    protected override void OnEnable() => Publish();

    protected override void OnForceUpdate()
    {
        base.OnForceUpdate();
        Publish();
    }

    void Publish()
    {
        if (TypedProperty is { } property)
            property.Value = Transform;
    }
}
