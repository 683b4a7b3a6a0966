using Binding.Base;
using Core.Bindings.Components;
using Engine;

namespace Game.Ui;

public class TransformListProperty(List<Transform>? startValue = null) : Property<List<Transform>?>(startValue);

/// <summary>Tells the property several places of the template.</summary>
public class TransformListBinding : TellingBinding<TransformListProperty, List<Transform>>
{
    public List<Transform> List = [];

    protected override List<Transform> Told => List;
}
