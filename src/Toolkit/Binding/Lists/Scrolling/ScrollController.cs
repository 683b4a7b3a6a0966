using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// Scrolls a content behind a window along one axis: by dragging with inertia and elastic ends, by the wheel and by a
/// scroll bar. Its owner passes the pointer on and calls <see cref="UpdateScrolling"/> once a frame.
/// </summary>
[Authored]
public sealed class ScrollController
{
    /// <summary>A step of the wheel, in units of the content at a sensitivity of 1.</summary>
    const float WheelStep = 120;
    const float StopSpeed = 1;   // units a second

    [Authored] RectTransform? _content;
    [Authored] RectTransform? _viewport;
    [Authored] ScrollMovementType _movementType = ScrollMovementType.Elastic;

    /// <summary>Seconds in which the content springs back.</summary>
    [Authored] float _elasticity = 0.1f;
    [Authored] bool _inertia = true;

    /// <summary>The part of the speed that is left after a second.</summary>
    [Authored] float _decelerationRate = 0.135f;
    [Authored] float _scrollSensitivity = 1;
    [Authored] Scrollbar? _scrollbar;
    [Authored] ScrollbarVisibilityMode _scrollbarVisibility;

    Box _contentBounds, _viewBounds, _prevContentBounds, _prevViewBounds;
    Vector2 _velocity, _prevPosition;
    float _initialLocalDragPoint, _lastLocalDragPoint;
    bool _isScrolling, _isVertical = true, _isShowingBar;

    /// <summary>
    /// Called when the player has moved the content by the wheel or by a press on the scroll bar, outside of <see cref="UpdateScrolling"/>.
    /// </summary>
    public event Action? OnMovedByUser;

    public RectTransform? Content { get => _content; set => _content = value; }

    public RectTransform? Viewport { get => _viewport; set => _viewport = value; }

    public ScrollMovementType MovementType { get => _movementType; set => _movementType = value; }

    public Scrollbar? Scrollbar { get => _scrollbar; init => _scrollbar = value; }

    public ScrollbarVisibilityMode ScrollbarVisibility { get => _scrollbarVisibility; init => _scrollbarVisibility = value; }

    /// <summary>The speed of the content in units a second.</summary>
    public Vector2 Velocity { get => _velocity; set => _velocity = value; }

    /// <summary>Whether the player is dragging the content.</summary>
    public bool IsDragged { get; set; }

    /// <summary>Whether the player is dragging the scroll bar.</summary>
    public bool IsScrollbarDragged { get; set; }

    internal bool IsVertical { get => _isVertical; set => _isVertical = value; }

    /// <summary>How far the content is scrolled: 0 shows the lower end, 1 the upper one.</summary>
    public float verticalNormalizedPosition => GetNormalizedPosition(1);

    /// <summary>How far the content is scrolled: 0 shows the left end, 1 the right one.</summary>
    public float horizontalNormalizedPosition => GetNormalizedPosition(0);

    /// <summary>Whether the content is longer than the window.</summary>
    public bool isScrollingNeeded => Along(_contentBounds.Size) > Along(_viewBounds.Size) + 0.01f;

    int Axis => _isVertical ? 1 : 0;

    float Along(Vector2 vector) => vector[Axis];

    Vector2 OnAxis(float value) => _isVertical ? new(0, value) : new(value, 0);

    public void BindScrollbar()
    {
        if (!_scrollbar.IsAlive())
            return;
        _scrollbar.Changed.Add(SetNormalizedPosition);
        _scrollbar.GetOrAddComponent<ScrollbarStateTracker>().OnDragStateChanged += SetScrollbarDragged;
    }

    public void UnbindScrollbar()
    {
        if (_scrollbar.IsAlive())
        {
            _scrollbar.Changed.Remove(SetNormalizedPosition);
            if (_scrollbar.Get<ScrollbarStateTracker>() is { } tracker)
                tracker.OnDragStateChanged -= SetScrollbarDragged;
        }
        _isScrolling = false;
        IsScrollbarDragged = false;
        StopMovement();
    }

    void SetScrollbarDragged(bool isDragged) => IsScrollbarDragged = isDragged;

    public void BeginDrag(Vector2 screenPoint, Camera? camera)
    {
        IsDragged = true;
        _initialLocalDragPoint = _lastLocalDragPoint = ToLocal(screenPoint, camera);
    }

    /// <summary>Notes where the pointer is; the content follows in the next <see cref="UpdateScrolling"/>.</summary>
    public void OnDrag(Vector2 screenPoint, Camera? camera) => _lastLocalDragPoint = ToLocal(screenPoint, camera);

    public void EndDrag() => IsDragged = false;

    public void StopMovement() => _velocity = default;

    float ToLocal(Vector2 screenPoint, Camera? camera) =>
        _viewport.IsAlive() && _viewport.TryScreenToLocal(screenPoint, camera, out var local) ? Along(local) : 0;

    /// <summary>Moves the content by the wheel at once.</summary>
    public void Scroll(PointerEvent e)
    {
        if (!_content.IsAlive())
            return;
        UpdateBounds();
        if (e.IsScrolling)
            _isScrolling = true;

        var position = _content.AnchoredPosition + OnAxis(WheelSteps(e.ScrollDelta) * WheelStep * _scrollSensitivity);
        if (_movementType == ScrollMovementType.Clamped)
            position += CalculateOffset(position - _content.AnchoredPosition);
        SetContentAnchoredPosition(position);
        OnMovedByUser?.Invoke();
    }

    /// <summary>How far the wheel moves the content. Either wheel moves the one axis, and the stronger turn counts.</summary>
    float WheelSteps(Vector2 turn)
    {
        // Down and right lead on in the list: then the content moves up, or to the left.
        float steps = Math.Abs(turn.X) > Math.Abs(turn.Y) ? turn.X : -turn.Y;
        if (!_isVertical)
            steps = -steps;
        // A mirrored list still follows the wheel as the player sees it.
        bool isMirrored = _viewport.IsAlive() && (_isVertical ? _viewport.WorldScale.Y : _viewport.WorldScale.X) < 0;
        return isMirrored ? -steps : steps;
    }

    public void UpdateScrolling()
    {
        if (!_content.IsAlive())
            return;
        UpdateBounds();
        float step = Time.UnscaledDelta;
        var offset = CalculateOffset(default);
        if (IsDragged)
            Follow(step);
        else if (offset != default || _velocity != default)
            Glide(offset, step);

        if (_viewBounds != _prevViewBounds || _contentBounds != _prevContentBounds
            || !Box.AreSame(_content.AnchoredPosition, _prevPosition))
        {
            UpdateScrollbars();
            UpdatePrevData();
        }
        UpdateScrollbarVisibility();
        _isScrolling = false;
    }

    void Follow(float step)
    {
        var position = _content!.AnchoredPosition + OnAxis(_lastLocalDragPoint - _initialLocalDragPoint);
        SetContentAnchoredPosition(position);
        _initialLocalDragPoint = _lastLocalDragPoint;
        // A frame without time has no speed.
        if (!_inertia || step <= 0)
            return;
        var measured = (_content.AnchoredPosition - _prevPosition) / step;
        _velocity += (measured - _velocity) * Math.Clamp(step * 10, 0, 1);
    }

    void Glide(Vector2 offset, float step)
    {
        var position = _content!.AnchoredPosition;
        float speed = Along(_velocity);
        if (_movementType == ScrollMovementType.Elastic && Along(offset) != 0)
        {
            float at = Along(position);
            float smoothTime = _isScrolling ? _elasticity * 3 : _elasticity;
            position += OnAxis(Smoothing.Follow(at, at + Along(offset), ref speed, smoothTime, step) - at);
            speed = Math.Abs(speed) < StopSpeed ? 0 : speed;
        }
        else if (_inertia)
        {
            speed *= MathF.Pow(_decelerationRate, step);
            speed = Math.Abs(speed) < StopSpeed ? 0 : speed;
            position += OnAxis(speed * step);
        }
        else
        {
            speed = 0;
        }
        _velocity[Axis] = speed;

        if (_movementType == ScrollMovementType.Clamped)
            position += CalculateOffset(position - _content.AnchoredPosition);
        SetContentAnchoredPosition(position);
    }

    void SetContentAnchoredPosition(Vector2 position)
    {
        var present = _content!.AnchoredPosition;
        position = _isVertical ? new(present.X, position.Y) : new(position.X, present.Y);
        if (Box.AreSame(position, present))
            return;
        _content.AnchoredPosition = position;
        UpdateBounds();
    }

    void UpdateBounds()
    {
        if (!_viewport.IsAlive())
            return;
        var view = _viewport.Rect;
        _viewBounds = new(view.Center, view.Size / 2);
        _contentBounds = GetBounds();
        if (!_content.IsAlive())
            return;

        // A short content counts as filling the window, placed by its pivot.
        var spare = Vector2.Max(_viewBounds.Size - _contentBounds.Size, Vector2.Zero);
        _contentBounds = new(_contentBounds.Center - spare * (_content.Pivot - new Vector2(0.5f)), _contentBounds.Extents + spare / 2);
    }

    Box GetBounds()
    {
        if (!_content.IsAlive())
            return default;
        var a = _viewport!.ToLocalPoint(_content.ToWorldPoint(new(_content.Rect.Min, 0)));
        var b = _viewport.ToLocalPoint(_content.ToWorldPoint(new(_content.Rect.Max, 0)));
        return new(new Vector2(a.X + b.X, a.Y + b.Y) / 2, new Vector2(Math.Abs(a.X - b.X), Math.Abs(a.Y - b.Y)) / 2);
    }

    /// <summary>The way back inside the limits for a content that is moved by this much.</summary>
    Vector2 CalculateOffset(Vector2 delta)
    {
        if (_movementType == ScrollMovementType.Unrestricted)
            return default;
        float min = Along(_viewBounds.Min - _contentBounds.Min - delta);
        float max = Along(_viewBounds.Max - _contentBounds.Max - delta);
        const float tolerance = 0.001f;
        if (_isVertical)
            return OnAxis(max > tolerance ? max : min < -tolerance ? min : 0);
        return OnAxis(min < -tolerance ? min : max > tolerance ? max : 0);
    }

    void UpdatePrevData()
    {
        _prevPosition = _content!.AnchoredPosition;
        (_prevContentBounds, _prevViewBounds) = (_contentBounds, _viewBounds);
    }

    void UpdateScrollbars()
    {
        if (!_scrollbar.IsAlive())
            return;
        float length = Along(_contentBounds.Size);
        _isShowingBar = true;
        _scrollbar.Size = length > 0 ? Math.Clamp((Along(_viewBounds.Size) - Math.Abs(Along(CalculateOffset(default)))) / length, 0, 1) : 1;
        _scrollbar.Value = GetNormalizedPosition(Axis);
        _isShowingBar = false;
    }

    void UpdateScrollbarVisibility()
    {
        if (!_scrollbar.IsAlive())
            return;
        bool isShown = _scrollbarVisibility == ScrollbarVisibilityMode.Permanent || isScrollingNeeded;
        if (_scrollbar.SceneObject.ActiveSelf != isShown)
            _scrollbar.SceneObject.SetActive(isShown);
    }

    float GetNormalizedPosition(int axis)
    {
        UpdateBounds();
        float view = _viewBounds.Size[axis], content = _contentBounds.Size[axis];
        float before = _viewBounds.Min[axis] - _contentBounds.Min[axis];
        if (content <= view * (1 + 1e-6f))
            return before > 0 ? 1 : 0;
        return before / (content - view);
    }

    /// <summary>Called when the player has moved the scroll bar.</summary>
    void SetNormalizedPosition(float value)
    {
        // What the bar shows of a long list is rounded and would stop the content if it were taken back.
        if (_isShowingBar || !_content.IsAlive())
            return;
        UpdateBounds();
        float hidden = Along(_contentBounds.Size - _viewBounds.Size);
        float way = Along(_viewBounds.Min) - value * hidden - Along(_contentBounds.Min);
        if (Math.Abs(way) <= 0.01f)
            return;
        _content.AnchoredPosition += OnAxis(way);
        _velocity[Axis] = 0;
        UpdateBounds();
        OnMovedByUser?.Invoke();
    }

    /// <summary>A rectangle by its middle, compared with a tolerance that nobody sees.</summary>
    readonly record struct Box(Vector2 Center, Vector2 Extents)
    {
        public Vector2 Size => Extents * 2;

        public Vector2 Min => Center - Extents;

        public Vector2 Max => Center + Extents;

        public static bool AreSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 1e-10f;

        public bool Equals(Box other) => AreSame(Center, other.Center) && AreSame(Extents, other.Extents);

        public override int GetHashCode() => 0;
    }
}

public enum ScrollMovementType
{
    Unrestricted = 0,

    /// <summary>The content can be pulled over its ends and springs back.</summary>
    Elastic = 1,
    Clamped = 2,
}

public enum ScrollbarVisibilityMode
{
    Permanent = 0,

    /// <summary>The bar is shown only while there is something to scroll.</summary>
    AutoHide = 1,

    /// <summary>Does the same as <see cref="AutoHide"/>: the window keeps its size.</summary>
    AutoHideAndExpandViewport = 2,
}
