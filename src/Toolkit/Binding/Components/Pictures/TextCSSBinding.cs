using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>The part of a coloured pair of texts that a component shows.</summary>
public enum CssElementType
{
    Color = 0,
    Str1 = 1,
    Str2 = 2,
}

/// <summary>Shows one part of a coloured pair of texts.</summary>
[Requires(typeof(Text))]
public class TextCSSBinding : BaseBinding<ColorStrStrProperty>
{
    public CssElementType ElementType;

    protected override void OnValueUpdated(bool instant)
    {
        var label = Get<Text>()!;
        var property = TypedProperty!;
        var value = property.Value;
        if (ElementType == CssElementType.Color)
        {
            if (value != null)
                label.SetColorOnly(value.Color);
            return;
        }
        string? text = ElementType == CssElementType.Str1 ? value?.Str1 : value?.Str2;
        label.Content = value == null ? "" : property.GetFormattedString(text ?? "");
    }
}
