using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// The window of a list and the content behind it, seen along the list, and the movement that brings a place of it into
/// the window. Without a <see cref="ScrollRect"/> the list's own rectangle is both.
/// </summary>
sealed class ScrollPort
{
    readonly PhaseTimeController _timer =
        new(PhaseControllerTimerMode.UnscaledTime, PhaseControllerWorkMode.Once, 1, suspended: true);

    EaseType _ease;
    float _from, _to;

    public ScrollRect? View { get; private set; }

    public RectTransform Viewport { get; private set; } = null!;

    public RectTransform Content { get; private set; } = null!;

    public bool IsVertical { get; set; }

    public int Axis => IsVertical ? 1 : 0;

    /// <summary>The length of the window.</summary>
    public float Length => Viewport.Rect.Size[Axis];

    /// <summary>How much longer the content is than the window.</summary>
    public float Hidden => Content.Rect.Size[Axis] - Length;

    /// <summary>How far the list is scrolled; it grows towards later elements. Without a window the list stays where it is.</summary>
    public float Distance
    {
        get => View == null ? 0 : IsVertical ? Content.AnchoredPosition.Y : -Content.AnchoredPosition.X;
        set
        {
            if (View == null)
                return;
            var present = Content.AnchoredPosition;
            Content.AnchoredPosition = IsVertical ? new(present.X, value) : new(-value, present.Y);
        }
    }

    /// <summary>Finds the window and the content. False when the scroll view has no content: then the list is switched off.</summary>
    public bool Open(BaseBinding list)
    {
        View = list.Get<ScrollRect>();
        Viewport = View?.Viewport ?? (RectTransform)list.Transform;
        Content = View == null ? Viewport : View.Content!;
        if (!Content.IsAlive())
        {
            Log.Error($"{list.GetHierarchyPath()}: the scroll view's content must be set.", list);
            list.Enabled = false;
            return false;
        }
        if (View != null)
            View.MovedByHand += Stop;
        return true;
    }

    public void Close()
    {
        if (View != null)
            View.MovedByHand -= Stop;
    }

    /// <summary>Scrolls to a place of the content.</summary>
    /// <param name="seconds">Seconds of real time; 0 jumps.</param>
    public void ScrollTo(float distance, float seconds, EaseType ease)
    {
        Stop();
        View?.StopMoving();
        if (seconds == 0)
        {
            Distance = distance;
            return;
        }
        _from = Distance;
        _to = distance;
        _ease = ease;
        _timer.Length = seconds;
        _timer.Play();
    }

    public void Stop() => _timer.Reset();

    /// <summary>Moves on. Called once a frame.</summary>
    public void Advance()
    {
        if (!_timer.IsActive)
            return;
        // Who has the list in hand wants no movement that is not his own.
        if (View is { IsDragging: true } and ({ Horizontal: true } or { Vertical: true }))
            Stop();
        else
            Distance = _from + (_to - _from) * Phase.Ease(_timer.GetPhase(), _ease);
    }
}
