using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Follows the value of the scroll bar beside it, and sets it.</summary>
public class ScrollBarBinding : BaseBinding<FloatProperty>
{
    Scrollbar _scrollbar = null!;

    protected override void OnWake()
    {
        _scrollbar = Get<Scrollbar>()!;
        _scrollbar.Changed.Add(WriteValue);
        base.OnWake();
    }

    void WriteValue(float value)
    {
        if (TypedProperty is { } property)
            property.Value = value;
    }

    protected override void OnValueUpdated(bool instant) => _scrollbar.Value = TypedProperty!.Value;
}
