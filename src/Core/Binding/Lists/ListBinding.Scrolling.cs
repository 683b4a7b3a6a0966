using Engine;
using Varnholt.Tools;

namespace Binding;

// Brings an element into the window. Whole pixels are enough, so the text of the rows stays sharp where it rests.
partial class ListBinding
{
    readonly PhaseTimeController _autoscrollTimer =
        new(PhaseControllerTimerMode.UnscaledTime, PhaseControllerWorkMode.Once, 1, suspended: true);

    EaseType _autoscrollEase;
    int _autoscrollFrom, _autoscrollTo;
    bool _isUserDragging;

    public void OnBeginDrag(PointerEvent e) => _isUserDragging = true;

    public void OnEndDrag(PointerEvent e) => _isUserDragging = false;

    void StopAutoscroll() => _autoscrollTimer.Reset();

    void HandleScrollToElement(int index, float time, EaseType ease)
    {
        if (_scrollView != null)
            ScrollToElement(ToViewPosition(index), time, ease);
    }

    void ScrollToElement(int position, float time, EaseType ease)
    {
        _autoscrollEase = ease == EaseType.Unknown ? AutoscrollEaseType : ease;
        _content.RebuildNearestLayout();

        float viewportSize = _viewport.Rect.Size[Axis];
        float hidden = _content.Rect.Size[Axis] - viewportSize;
        if (position < 0 || hidden <= 0)
        {
            (_autoscrollTo, time) = (0, 0);
        }
        else
        {
            _autoscrollFrom = (int)_content.AnchoredPosition[Axis];
            // Content moves up, or to the left, to show what comes later.
            var (min, max) = _isVertical ? (0, (int)hidden) : (-(int)hidden, 0);
            if (position >= _elements.Count)
                _autoscrollTo = _isVertical ? max : min;
            else
                _autoscrollTo = Math.Clamp((int)GetScrollPositionFor((RectTransform)_elements[position].Transform), min, max);
        }

        StopAutoscroll();
        _scrollView!.StopMoving();
        if (time == 0)
        {
            MoveContent(_autoscrollTo);
            UpdateOffScreenStates(true);
            return;
        }
        if (time < 0)
            time = Math.Max(0.5f, Math.Abs((_autoscrollTo - _autoscrollFrom) * 0.5f / viewportSize));
        _autoscrollTimer.Length = time;
        _autoscrollTimer.Play();
    }

    /// <summary>Where the content has to be for the view's pivot to lie at the chosen place of the window.</summary>
    float GetScrollPositionFor(RectTransform view)
    {
        var place = _content.ToLocalPoint(view.Position);
        return _isVertical ? -place.Y - GetAutoScrollPivotOffset() : GetAutoScrollPivotOffset() - place.X;
    }

    float GetAutoScrollPivotOffset() => AutoScrollPivot switch
    {
        ScrollPivot.RightOrBottom => _viewport.Rect.Size[Axis],
        ScrollPivot.Center => _viewport.Rect.Size[Axis] / 2,
        _ => 0,
    };

    void UpdateAutoscroll()
    {
        if (!_autoscrollTimer.IsActive)
            return;
        if (_isUserDragging && (_scrollView!.Horizontal || _scrollView.Vertical))
        {
            StopAutoscroll();
            return;
        }
        float phase = Phase.Ease(_autoscrollTimer.GetPhase(), _autoscrollEase);
        MoveContent(_autoscrollFrom + (_autoscrollTo - _autoscrollFrom) * phase);
    }

    void MoveContent(float position)
    {
        var present = _content.AnchoredPosition;
        _content.AnchoredPosition = _isVertical ? new(present.X, position) : new(position, present.Y);
    }
}
