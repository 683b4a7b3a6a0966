using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

public class TransformListProperty(List<Transform>? startValue = null) : Property<List<Transform>?>(startValue);

/// <summary>Tells the property several places of the template.</summary>
public class TransformListBinding : BaseBinding<TransformListProperty>
{
    public List<Transform> List = [];

    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is { } property)
            property.Value = List;
    }
}
