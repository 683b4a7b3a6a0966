using Binding;
using Core.Bindings.Components;
using Engine;

namespace SVCore;

/// <summary>Shows seconds as minutes and seconds.</summary>
public sealed class TimeBinding : BaseBinding<IProperty>
{
    Text? _text;

    protected override void OnWake()
    {
        _text = Get<Text>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        var seconds = Property switch
        {
            IntProperty number => number.Value,
            LongProperty number => number.Value,
            FloatProperty number => (long)number.Value,
            _ => 0,
        };
        if (_text != null)
            _text.Content = TimeFormat.FormatMinutesSeconds(seconds);
    }
}
