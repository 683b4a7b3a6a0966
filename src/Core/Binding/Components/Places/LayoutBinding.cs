using Core.Bindings.Components;
using Engine;

namespace Binding;

public enum LayoutParameter
{
    Spacing = 0,
    MinWidth = 1,
    MinHeight = 2,
    PreferredWidth = 3,
    PreferredHeight = 4,
    FlexibleWidth = 5,
    FlexibleHeight = 6,
}

/// <summary>Sets the distance between the children of its row or column, or the room that its object asks for.</summary>
public class LayoutBinding : BaseBinding<FloatProperty>
{
    public LayoutParameter ParameterType;

    LinearLayout? _layout;
    LayoutElement? _element;

    protected override void OnWake()
    {
        _layout = Get<LinearLayout>();
        _element = Get<LayoutElement>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        float value = TypedProperty!.Value;
        if (ParameterType == LayoutParameter.Spacing)
        {
            if (_layout != null)
                _layout.Spacing = value;
            return;
        }
        if (_element == null)
            return;
        switch (ParameterType)
        {
            case LayoutParameter.MinWidth:
                _element.MinWidth = value;
                break;
            case LayoutParameter.MinHeight:
                _element.MinHeight = value;
                break;
            case LayoutParameter.PreferredWidth:
                _element.PreferredWidth = value;
                break;
            case LayoutParameter.PreferredHeight:
                _element.PreferredHeight = value;
                break;
            case LayoutParameter.FlexibleWidth:
                _element.FlexibleWidth = value;
                break;
            case LayoutParameter.FlexibleHeight:
                _element.FlexibleHeight = value;
                break;
        }
    }
}
