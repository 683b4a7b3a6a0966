using Engine;
using Varnholt.Tools;

namespace Binding;

// Brings an element into the window. Whole pixels are enough, so the text of the rows stays sharp where it rests.
partial class ListBinding
{
    void HandleScrollToElement(int index, float time, EaseType ease)
    {
        if (_port.View != null)
            ScrollToElement(index, time, ease == EaseType.Unknown ? AutoscrollEaseType : ease);
    }

    void ScrollToElement(int index, float time, EaseType ease)
    {
        _port.Content.RebuildNearestLayout();
        int hidden = (int)_port.Hidden, target = 0;
        if (index < 0 || _port.Hidden <= 0)
            time = 0;
        else if (index >= _elements.Count)
            target = hidden;
        else
            target = Math.Clamp((int)GetScrollPositionFor((RectTransform)_elements[index].Transform), 0, hidden);

        if (time < 0)
            time = Math.Max(0.5f, Math.Abs((target - _port.Distance) * 0.5f / _port.Length));
        _port.ScrollTo(target, time, ease);
        if (time == 0)
            UpdateOffScreenStates(true);
    }

    /// <summary>How far to scroll for the view's pivot to lie at the chosen place of the window.</summary>
    float GetScrollPositionFor(RectTransform view)
    {
        var place = _port.Content.ToLocalPoint(view.Position);
        return (_port.IsVertical ? -place.Y : place.X) - GetAutoScrollPivotOffset();
    }

    float GetAutoScrollPivotOffset() => AutoScrollPivot switch
    {
        ScrollPivot.RightOrBottom => _port.Length,
        ScrollPivot.Center => _port.Length / 2,
        _ => 0,
    };
}
