using Engine;

namespace Binding;

/// <summary>Gives its text the style of the switch that was switched on last.</summary>
[Requires(typeof(Text))]
public class TextMaterialBoolsBinding : BoolsBinding<TextStyle>
{
    /// <summary>The style of each path.</summary>
    public TextStyle?[] TrueMaterials = [];

    /// <summary>The style while all are off; without it the text is hidden.</summary>
    public TextStyle? AllFalseMaterial;

    protected override TextStyle?[] Looks => TrueMaterials;

    protected override TextStyle? AllFalseLook => AllFalseMaterial;

    protected override void Show(TextStyle? style)
    {
        var text = Get<Text>()!;
        text.Enabled = style != null;
        if (style != null)
            text.Style = style;
    }
}
