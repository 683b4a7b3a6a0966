using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Tells the property one of two places, as a switch says.</summary>
public class SwitchableTransformBinding : BaseBinding<TransformProperty>
{
    /// <summary>The name of the field that holds the switch.</summary>
    [Authored] string _switchConditionPath = "";

    public Transform? OnTrue;
    public Transform? OnFalse;

    BoolProperty? _condition;

    protected override void OnWake()
    {
        base.OnWake();
        _condition = Resolve<BoolProperty>(_switchConditionPath).Property;
        if (_condition == null)
            return;
        _condition.OnValueChanged += Apply;
        Apply(true);
    }

    protected override void OnDestroy()
    {
        if (_condition != null)
            _condition.OnValueChanged -= Apply;
        base.OnDestroy();
    }

    void Apply(bool instant)
    {
        if (TypedProperty is { } property)
            property.Value = _condition!.Value ? OnTrue : OnFalse;
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        BindingCheck.Property(this, _switchConditionPath, typeof(BoolProperty), report);
    }
}
