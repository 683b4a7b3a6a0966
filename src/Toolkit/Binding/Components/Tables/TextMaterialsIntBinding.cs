/*
 * Looks up a text style by number and sets it on the text; an empty table leaves the style as it
 * is.
 */
using Engine;

namespace Binding;

/// <summary>Gives its text the style that belongs to the number.</summary>
[Requires(typeof(Text))]
public class TextMaterialsIntBinding : IntBinding
{
    [Authored]
    public sealed class MaterialElement : ValueTableElement
    {
        [Authored] TextStyle? _material = null;

        public TextStyle? Material => _material;
    }

    public MaterialElement[] Elements = [];
    public bool UseBoundaryValues;
    public TextStyle? Default;

    protected override void OnValueUpdated(bool instant)
    {
        if (Elements.Length == 0)
            return;
        var element = ValueTable.FindLast(Elements, IntValue, UseBoundaryValues);
        // Default serves only numbers without a line; a found line whose material is null falls to
        // Outlined, as does a null Default.
        Get<Text>()!.Style = (element != null ? element.Material : Default) ?? TextStyle.Outlined;
    }
}
