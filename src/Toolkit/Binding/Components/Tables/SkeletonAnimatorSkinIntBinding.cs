/*
 * Looks up a skin name for the number and puts it on the figure; without a figure or any lines,
 * nothing changes.
 */
using Engine;

namespace Binding;

/// <summary>Dresses the figure on its object as the number says.</summary>
public class SkeletonAnimatorSkinIntBinding : IntBinding
{
    [Authored]
    public sealed class SkinElement : ValueTableElement
    {
        [Authored] string _skin = "";

        public string Skin => _skin;
    }

    [Authored] SkinElement[] _elements = [];
    [Authored] bool _useBoundaryValues = false;
    [Authored] string _default = "";

    protected override void OnValueUpdated(bool instant)
    {
        if (Get<IFigureOwner>()?.Figure is not { } figure || _elements.Length == 0)
            return;
        // _default stands in only for a missing line; a line with an empty name leads to the
        // figure's own default skin.
        string skin = ValueTable.FindLast(_elements, IntValue, _useBoundaryValues)?.Skin ?? _default;
        if (skin == "")
            figure.Skin = figure.Data.DefaultSkin;
        else
            figure.SetSkin(skin);
    }
}
