using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>Writes a fixed number into its property whenever the object is switched on, such as the tab that was opened.</summary>
public class EnumValueBinding : IntBinding
{
    [Authored] int _value = 0;

    protected override void OnEnable() => ApplyValue();

    void ApplyValue()
    {
        if (Property == null || HasValue && IntValue == _value)
            return;
        switch (Property)
        {
            case IntProperty number:
                number.Value = _value;
                break;
            case StringProperty text:
                text.Value = StringTools.IntToString(_value);
                break;
            case LongProperty number:
                number.Value = _value;
                break;
            case IEnumProperty choice:
                choice.SetInt(_value);
                break;
        }
    }
}
