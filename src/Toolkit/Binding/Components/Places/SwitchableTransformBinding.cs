/*
 * Resolves a second property, a BoolProperty, by the path in _switchConditionPath and writes
 * OnTrue or OnFalse into the bound property whenever that switch changes. FollowCondition holds
 * the one subscription, which OnWake starts, OnForceUpdate renews and OnDestroy ends.
 */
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
        FollowCondition(Resolve<BoolProperty>(_switchConditionPath).Property);
    }

    protected override void OnForceUpdate()
    {
        base.OnForceUpdate();
        FollowCondition(Resolve<BoolProperty>(_switchConditionPath).Property);
    }

    protected override void OnDestroy()
    {
        FollowCondition(null);
        base.OnDestroy();
    }

    void FollowCondition(BoolProperty? condition)
    {
        // Leaving the former switch first keeps Apply subscribed once, even when a forced update
        // resolves the same property again.
        if (_condition != null)
            _condition.OnValueChanged -= Apply;
        _condition = condition;
        // Without a switch the bound property keeps its last place.
        if (condition == null)
            return;
        condition.OnValueChanged += Apply;
        Apply(true);
    }

    void Apply(bool instant)
    {
        // _condition is set here, since Apply runs only while a switch is followed.
        if (TypedProperty is { } property)
            property.Value = _condition!.Value ? OnTrue : OnFalse;
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        BindingCheck.Property(this, _switchConditionPath, typeof(BoolProperty), report);
    }
}
