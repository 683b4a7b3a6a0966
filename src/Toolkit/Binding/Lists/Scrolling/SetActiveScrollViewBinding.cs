/*
 * Turns both scroll directions off while the bound value is false, and restores those saved on
 * waking when it is true.
 */
using Engine;

namespace Binding;

/// <summary>Lets the scroll view beside it be scrolled, or not.</summary>
public class SetActiveScrollViewBinding : BoolBinding
{
    ScrollRect _scrollView = null!;
    bool _savedHorizontal, _savedVertical;

    protected override void OnWake()
    {
        _scrollView = Get<ScrollRect>()!;
        (_savedHorizontal, _savedVertical) = (_scrollView.Horizontal, _scrollView.Vertical);
        // Comes after the saving, as an update before it would find no view.
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) =>
        (_scrollView.Horizontal, _scrollView.Vertical) = BoolValue ? (_savedHorizontal, _savedVertical) : (false, false);
}
