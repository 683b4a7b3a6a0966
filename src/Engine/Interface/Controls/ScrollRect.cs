namespace Engine;

/// <summary>Moves a long content behind a window by dragging, flinging and the wheel, with some give at the ends.</summary>
public class ScrollRect : Behaviour, IPossibleDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    const float Springiness = 0.1f;    // seconds until most of an overshoot has gone
    const float Deceleration = 0.135f; // what is left of the speed after a second
    const float StopSpeed = 1;         // units a second
    const float LeastHidden = 1;       // units that must not fit the window before a bar is shown

    [Authored] RectTransform? _content, _viewport;
    [Authored] bool _horizontal = true, _vertical = true, _elastic = true, _inertia = true;
    [Authored] float _wheelStep = 120;
    [Authored] Scrollbar? _horizontalBar, _verticalBar;
    Vector2 _velocity, _grip, _contentStart, _lastPosition, _lastNormalized = new(float.NaN);
    (Vector2 View, Vector2 Content, Vector2 Position) _shown;
    bool _isShowingBars;

    /// <summary>Tells the first position and that after every move: 0 to 1 from the left and from the bottom.</summary>
    [field: Authored] public Signal<Vector2> Changed { get; set; } = new();

    /// <summary>
    /// Called when the player has moved the content by the wheel or by a scroll bar: whoever was moving it should let go.
    /// </summary>
    public event Action? MovedByHand;

    /// <summary>Whether the player has the content in hand.</summary>
    public bool IsDragging { get; private set; }

    public RectTransform? Content { get => _content; set => _content = value; }

    /// <summary>The window behind which the content moves; by default the own rectangle.</summary>
    public RectTransform Viewport { get => _viewport.IsAlive() ? _viewport : (RectTransform)Transform; set => _viewport = value; }

    public bool Horizontal { get => _horizontal; set => _horizontal = value; }

    public bool Vertical { get => _vertical; set => _vertical = value; }

    /// <summary>Whether the content can be pulled over its ends and springs back.</summary>
    public bool Elastic { get => _elastic; set => _elastic = value; }

    /// <summary>Whether the content goes on when it is let go.</summary>
    public bool Inertia { get => _inertia; set => _inertia = value; }

    public Scrollbar? HorizontalBar
    {
        get => _horizontalBar;
        set => Connect(ref _horizontalBar, value, SetHorizontal);
    }

    public Scrollbar? VerticalBar
    {
        get => _verticalBar;
        set => Connect(ref _verticalBar, value, SetVertical);
    }

    /// <summary>The speed of the content in units a second.</summary>
    public Vector2 Velocity { get => _velocity; set => _velocity = value; }

    public Vector2 NormalizedPosition
    {
        get => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);
        set
        {
            HorizontalNormalizedPosition = value.X;
            VerticalNormalizedPosition = value.Y;
        }
    }

    /// <summary>How far the content is scrolled: 0 shows the left end, 1 the right one.</summary>
    public float HorizontalNormalizedPosition { get => GetNormalized(0); set => SetNormalized(0, value); }

    /// <summary>How far the content is scrolled: 0 shows the lower end, 1 the upper one.</summary>
    public float VerticalNormalizedPosition { get => GetNormalized(1); set => SetNormalized(1, value); }

    public void StopMoving() => _velocity = default;

    /// <summary>Whether the middle of something can be seen. What does not lie in the content is never scrolled away.</summary>
    public bool IsInView(RectTransform row) =>
        !_content.IsAlive() || !row.IsBelow(_content) || Viewport.Rect.Contains(MiddleInView(row));

    /// <summary>
    /// Moves on towards a row until the player sees it as a whole, and that there is more behind it. True when it is there.
    /// </summary>
    internal bool Approach(RectTransform row, float seconds)
    {
        if (IsDragging || !_content.IsAlive() || !row.IsBelow(_content))
            return true;
        var (view, (min, max)) = (Viewport.Rect, PlaceInView(row));
        var way = new Vector2(Way(view.X, view.XMax, min.X, max.X), Way(view.Y, view.YMax, min.Y, max.Y));
        var before = _content.AnchoredPosition;
        MoveTo(before + way * (1 - MathF.Exp(-seconds / Springiness)));
        MoveTo(_content.AnchoredPosition + Overshoot());
        if (Vector2.Distance(before, _content.AnchoredPosition) < 0.1f)
            return true;
        _velocity = default;
        MovedByHand?.Invoke();
        return false;
    }

    static float Way(float viewMin, float viewMax, float min, float max)
    {
        var margin = Math.Clamp((viewMax - viewMin - (max - min)) / 2, 0, (max - min) / 2);
        return min - margin < viewMin ? viewMin - min + margin : Math.Min(0, viewMax - max - margin);
    }

    Vector2 MiddleInView(RectTransform part)
    {
        var (min, max) = PlaceInView(part);
        return (min + max) / 2;
    }

    /// <summary>
    /// The corners of the content, or of something in it, in the space of the window. A <see cref="Rect"/> would lose the upper edge of a
    /// list with a million rows, because it adds a height to the lower edge.
    /// </summary>
    (Vector2 Min, Vector2 Max) PlaceInView(RectTransform part)
    {
        var a = Viewport.ToLocalPoint(part.ToWorldPoint(new(part.Rect.Min, 0)));
        var b = Viewport.ToLocalPoint(part.ToWorldPoint(new(part.Rect.Max, 0)));
        return (new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y)), new(Math.Max(a.X, b.X), Math.Max(a.Y, b.Y)));
    }

    protected internal override void OnEnable()
    {
        if (_horizontalBar.IsAlive())
            _horizontalBar.Changed.Add(SetHorizontal);
        if (_verticalBar.IsAlive())
            _verticalBar.Changed.Add(SetVertical);
    }

    protected internal override void OnDisable()
    {
        if (_horizontalBar.IsAlive())
            _horizontalBar.Changed.Remove(SetHorizontal);
        if (_verticalBar.IsAlive())
            _verticalBar.Changed.Remove(SetVertical);
        IsDragging = false;
        _velocity = default;
    }

    public virtual void OnPossibleDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            _velocity = default;
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (e.Button != PointerButton.Left || !IsActiveAndEnabled || !_content.IsAlive())
            return;
        if (!Viewport.TryScreenToLocal(e.Position, e.Camera, out _grip))
            return;
        _contentStart = _content.AnchoredPosition;
        IsDragging = true;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!IsDragging || e.Button != PointerButton.Left || !_content.IsAlive())
            return;
        if (!Viewport.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        MoveTo(_contentStart + local - _grip);
        var over = Overshoot();
        if (over == default)
            return;
        // The content follows less the further it is pulled out.
        var view = Viewport.Rect.Size;
        MoveTo(_content.AnchoredPosition + over - (_elastic ? new(Rubber(over.X, view.X), Rubber(over.Y, view.Y)) : default));
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            IsDragging = false;
    }

    public virtual void OnScroll(PointerEvent e)
    {
        if (!IsActiveAndEnabled || !_content.IsAlive())
            return;
        var turn = e.ScrollDelta;
        if (!_vertical && turn.X == 0)
            turn = new(-turn.Y, 0);
        else if (!_horizontal && turn.Y == 0)
            turn = new(0, -turn.X);
        _velocity = default;
        MoveTo(_content.AnchoredPosition - turn * _wheelStep);
        MoveTo(_content.AnchoredPosition + Overshoot());
        MovedByHand?.Invoke();
    }

    protected internal override void OnLateUpdate()
    {
        if (!_content.IsAlive())
            return;
        var seconds = Time.UnscaledDelta;
        if (seconds > 0)
        {
            if (IsDragging)
                MeasureSpeed(seconds);
            else
                Glide(seconds);
        }
        _lastPosition = _content.AnchoredPosition;
        var now = NormalizedPosition;
        ShowBars(now);
        if (now == _lastNormalized)
            return;
        _lastNormalized = now;
        Changed.Invoke(now);
    }

    void MeasureSpeed(float seconds)
    {
        if (!_inertia)
            return;
        var speed = (_content!.AnchoredPosition - _lastPosition) / seconds;
        _velocity = Vector2.Lerp(_velocity, speed, Math.Min(1, seconds * 10));
    }

    void Glide(float seconds)
    {
        var over = Overshoot();
        if (_velocity == default && over == default)
            return;
        var at = _content!.AnchoredPosition;
        MoveTo(new(Glide(at.X, over.X, ref _velocity.X, seconds), Glide(at.Y, over.Y, ref _velocity.Y, seconds)));
    }

    float Glide(float at, float over, ref float speed, float seconds)
    {
        if (over != 0)
        {
            speed = 0;
            if (!_elastic || Math.Abs(over) < 0.1f)
                return at + over;
            return at + over * (1 - MathF.Exp(-seconds / Springiness));
        }
        speed *= _inertia ? MathF.Pow(Deceleration, seconds) : 0;
        if (Math.Abs(speed) < StopSpeed)
            speed = 0;
        return at + speed * seconds;
    }

    void MoveTo(Vector2 position)
    {
        var at = _content!.AnchoredPosition;
        _content.AnchoredPosition = new(_horizontal ? position.X : at.X, _vertical ? position.Y : at.Y);
    }

    static float Rubber(float over, float view) =>
        view <= 0 ? 0 : (1 - 1 / (Math.Abs(over) * 0.55f / view + 1)) * view * Math.Sign(over);

    /// <summary>How the content has to move so that no emptiness shows.</summary>
    Vector2 Overshoot()
    {
        var (view, (min, max)) = (Viewport.Rect, PlaceInView(_content!));
        return new(_horizontal ? Gap(view.X, view.XMax, min.X, max.X, _content!.Pivot.X) : 0,
            _vertical ? Gap(view.Y, view.YMax, min.Y, max.Y, _content!.Pivot.Y) : 0);
    }

    static float Gap(float viewMin, float viewMax, float min, float max, float pivot)
    {
        // Content that is shorter than the window rests at the end where its pivot is.
        var spare = viewMax - viewMin - (max - min);
        if (spare > 0)
            (min, max) = (min - spare * pivot, max + spare * (1 - pivot));
        if (min > viewMin + 0.001f)
            return viewMin - min;
        return max < viewMax - 0.001f ? viewMax - max : 0;
    }

    float GetNormalized(int axis)
    {
        if (!_content.IsAlive())
            return 0;
        var (hidden, before) = Measure(axis);
        return hidden <= 0.001f ? (before > 0 ? 1 : 0) : Math.Clamp(before / hidden, 0, 1);
    }

    /// <summary>How much of the content does not fit the window, and how much of it lies before it.</summary>
    (float Hidden, float Before) Measure(int axis)
    {
        var (view, (min, max)) = (Viewport.Rect, PlaceInView(_content!));
        return (max[axis] - min[axis] - view.Size[axis], view.Min[axis] - min[axis]);
    }

    void SetNormalized(int axis, float value)
    {
        if (!_content.IsAlive())
            return;
        var (hidden, before) = Measure(axis);
        if (hidden <= 0.001f)
            return;
        var way = before - value * hidden;
        if (Math.Abs(way) < 0.001f)
            return;
        _content.AnchoredPosition += axis == 0 ? new Vector2(way, 0) : new Vector2(0, way);
        if (axis == 0)
            _velocity.X = 0;
        else
            _velocity.Y = 0;
    }

    void ShowBars(Vector2 position)
    {
        if (!_horizontalBar.IsAlive() && !_verticalBar.IsAlive())
            return;
        var (min, max) = PlaceInView(_content!);
        var (view, content) = (Viewport.Rect.Size, max - min);
        var present = (view, content, position);
        // Only what has changed is shown, for others may have made the handles longer.
        if (_shown == present)
            return;
        _shown = present;
        _isShowingBars = true;
        if (_horizontalBar.IsAlive())
            Show(_horizontalBar, view.X, content.X, position.X);
        if (_verticalBar.IsAlive())
            Show(_verticalBar, view.Y, content.Y, position.Y);
        _isShowingBars = false;
    }

    /// <summary>Shows on a bar where the content stands, or hides the bar when there is nothing to scroll.</summary>
    static void Show(Scrollbar bar, float view, float content, float position)
    {
        bar.SceneObject.SetActive(content > view + LeastHidden);
        bar.Size = content <= 0 ? 1 : view / content;
        bar.Value = position;
    }

    void SetHorizontal(float value)
    {
        if (_isShowingBars)
            return;
        HorizontalNormalizedPosition = value;
        MovedByHand?.Invoke();
    }

    void SetVertical(float value)
    {
        if (_isShowingBars)
            return;
        VerticalNormalizedPosition = value;
        MovedByHand?.Invoke();
    }

    void Connect(ref Scrollbar? field, Scrollbar? bar, Action<float> listener)
    {
        if (IsActiveAndEnabled)
        {
            field?.Changed.Remove(listener);
            bar?.Changed.Add(listener);
        }
        field = bar;
        _shown = default;
    }
}
