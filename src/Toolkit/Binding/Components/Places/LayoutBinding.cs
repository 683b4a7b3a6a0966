/*
 * Multiplies the property's number by Factor and writes the product into one layout setting of its
 * own object, chosen by ParameterType. Spacing goes to a LinearLayout and the other parameters go
 * to a LayoutElement. An object that lacks the component in question is left as it is.
 */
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

    /// <summary>The pixels that a number of 1 stands for.</summary>
    public float Factor = 1;

    protected override void OnValueUpdated(bool instant)
    {
        // With a Factor of 8, a number of 1.5 gives 12, and flexible sizes are scaled in the same
        // way.
        float value = TypedProperty!.Value * Factor;
        if (ParameterType == LayoutParameter.Spacing)
        {
            // The assignment is skipped when Get finds no LinearLayout.
            Get<LinearLayout>()?.Spacing = value;
            return;
        }
        if (Get<LayoutElement>() is not { } element)
            return;
        // A ParameterType outside the named ones matches no case and changes nothing.
        switch (ParameterType)
        {
            case LayoutParameter.MinWidth:
                element.MinWidth = value;
                break;
            case LayoutParameter.MinHeight:
                element.MinHeight = value;
                break;
            case LayoutParameter.PreferredWidth:
                element.PreferredWidth = value;
                break;
            case LayoutParameter.PreferredHeight:
                element.PreferredHeight = value;
                break;
            case LayoutParameter.FlexibleWidth:
                element.FlexibleWidth = value;
                break;
            case LayoutParameter.FlexibleHeight:
                element.FlexibleHeight = value;
                break;
        }
    }
}
