/*
 * Between Bind and Unbind, the pointer events of the object's trigger write true on press and
 * false on release. Without an EventTrigger only OnDisable writes, and that is false.
 */
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Tells the property whether its object is being pressed.</summary>
public class ButtonIsPressedBinding : BaseBinding<BoolProperty>
{
    EventTrigger? _trigger;

    protected override void OnWake()
    {
        _trigger = Get<EventTrigger>();
        base.OnWake();
    }

    public override void Bind(bool withTarget)
    {
        base.Bind(withTarget);
        _trigger?.On(EventTriggerType.PointerDown).Add(OnDown);
        _trigger?.On(EventTriggerType.PointerUp).Add(OnUp);
    }

    public override void Unbind(bool withTarget)
    {
        base.Unbind(withTarget);
        // Mirrors the two additions in Bind; a handler left behind could go on writing to the
        // property after unbinding.
        _trigger?.On(EventTriggerType.PointerDown).Remove(OnDown);
        _trigger?.On(EventTriggerType.PointerUp).Remove(OnUp);
    }

    void OnDown(PointerEvent? e) => TypedProperty?.SetValueAndMarkDirty(true, false);

    void OnUp(PointerEvent? e) => TypedProperty?.SetValueAndMarkDirty(false, false);

    // What disappears under the finger is not let go.
    protected override void OnDisable() => TypedProperty?.OnNext(false);
}
