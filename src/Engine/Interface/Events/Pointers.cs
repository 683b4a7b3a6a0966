namespace Engine;

/// <summary>
/// Follows every pointer from press to release. A click begins and ends on the same object; a drag that somebody else
/// takes over ends the press without a click.
/// </summary>
sealed class Pointers(EventSystem system)
{
    readonly List<PointerEvent> _pointers = [];
    readonly List<PointerHit> _hits = [];
    readonly PointerEvent _probe = new();
    readonly List<PointerChange> _interfacePresses = [];   // of this frame

    public PointerEvent? Find(int id)
    {
        foreach (var pointer in _pointers)
            if (pointer.PointerId == id)
                return pointer;
        return null;
    }

    /// <summary>Whether the interface got a press of this frame. A finger presses once, and may have gone on since.</summary>
    public bool IsPressOverInterface(int id, Vector2 position)
    {
        foreach (var press in _interfacePresses)
            if (press.PointerId == id && (id >= 0 || press.Position == position))
                return true;
        return false;
    }

    public void Update()
    {
        _interfacePresses.Clear();
        var changes = Input.PointerChanges;
        for (var i = 0; i < changes.Count; i++)
            Handle(changes[i]);
        // Things move under a resting mouse too.
        if (changes.Count == 0 && Find(PointerEvent.MouseLeft) is { IsDragging: false } mouse)
            Point(mouse, mouse.Position);
    }

    public void CancelAll()
    {
        foreach (var pointer in _pointers.ToArray())
            Cancel(pointer);
        _pointers.Clear();
    }

    void Handle(in PointerChange change)
    {
        var pointer = Find(change.PointerId) ?? Add(change);
        pointer.Renew();
        switch (change.Kind)
        {
            case PointerChangeKind.Move:
                Move(pointer, change.Position);
                break;
            case PointerChangeKind.Down:
                system.ShowsFocus = false;
                Point(pointer, change.Position);
                var isAdmitted = pointer.Button != PointerButton.Left
                    || system.Rule.Admits(FindPressed(TargetOf(pointer)), pointer.Position);
                if (!isAdmitted || pointer.Current.IsValid)
                    _interfacePresses.Add(change);
                Press(pointer, isAdmitted);
                break;
            case PointerChangeKind.Up:
                Move(pointer, change.Position);
                Release(pointer);
                Forget(pointer);
                break;
            case PointerChangeKind.Cancel:
                Cancel(pointer);
                Forget(pointer);
                break;
            case PointerChangeKind.Wheel:
                system.ShowsFocus = false;
                Point(pointer, change.Position);
                pointer.ScrollDelta = change.Wheel;
                EventDispatch.SendUp<IScrollHandler>(TargetOf(pointer), pointer, static (h, e) => h.OnScroll(e));
                pointer.ScrollDelta = default;
                break;
        }
    }

    PointerEvent Add(in PointerChange change)
    {
        var pointer = new PointerEvent
        {
            PointerId = change.PointerId,
            Position = change.Position,
            Button = change.PointerId switch
            {
                PointerEvent.MouseRight => PointerButton.Right,
                PointerEvent.MouseMiddle => PointerButton.Middle,
                _ => PointerButton.Left,
            },
        };
        _pointers.Add(pointer);
        Point(pointer, change.Position);
        return pointer;
    }

    /// <summary>Notes that a finger that has left the screen is over nothing any more; the mouse stays where it is.</summary>
    void Forget(PointerEvent pointer)
    {
        if (pointer.PointerId < 0)
            return;
        Enter(pointer, null);
        _pointers.Remove(pointer);
    }

    /// <summary>Finds out what is under the pointer, and tells who is entered and left.</summary>
    void Point(PointerEvent pointer, Vector2 position)
    {
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        var touched = FindTouched(pointer);
        if (IsAtShrunkEdge(pointer, touched))
            return;
        pointer.Current = touched;
        if (pointer.PointerId is not (PointerEvent.MouseRight or PointerEvent.MouseMiddle))
            Enter(pointer, TargetOf(pointer));
    }

    PointerHit FindTouched(PointerEvent pointer)
    {
        system.RaycastAll(pointer, _hits);
        return _hits.Count > 0 ? _hits[0] : default;
    }

    /// <summary>
    /// Whether the finger would still touch the button that it has pressed, if that had kept its size: a pressed button shrinks.
    /// What has come over the button since is touched instead of it.
    /// </summary>
    bool IsAtShrunkEdge(PointerEvent pointer, in PointerHit touched)
    {
        if (pointer is not { IsDragging: false, Pressed: { IsActive: true } pressed } || HasStrayed(pointer, system.DragThreshold))
            return false;
        var pivot = pointer.Camera?.WorldToScreen(pressed.Transform.Position) ?? pressed.Transform.Position;
        var center = new Vector2(pivot.X, pivot.Y);
        _probe.Position = center + (pointer.Position - center) * (pressed.Transform.WorldScale.X / pointer.PressedScale);
        var button = FindTouched(_probe);
        return !button.IsSwallowed && IsWithin(button.Object, pressed.Transform) && touched.Order < button.Order;
    }

    static bool HasStrayed(PointerEvent pointer, float distance) => !IsNear(pointer.PressPosition, pointer.Position, distance);

    static bool IsNear(Vector2 a, Vector2 b, float distance)
    {
        distance *= Screen.Dpi / 96;
        return Vector2.DistanceSquared(a, b) < distance * distance;
    }

    static SceneObject? TargetOf(PointerEvent pointer) => pointer.Current.IsSwallowed ? null : pointer.Current.Object;

    static void Enter(PointerEvent pointer, SceneObject? now)
    {
        if (now == pointer.Entered)
            return;
        pointer.Entered = now;
        var inside = pointer.Inside;
        for (var i = 0; i < inside.Count; i++)
        {
            var o = inside[i];
            if (o.IsAlive() && IsWithin(now, o.Transform))
                continue;
            inside.RemoveAt(i--);
            EventDispatch.Send<IPointerExitHandler, PointerEvent>(o, pointer, static (h, e) => h.OnPointerExit(e));
        }
        var depth = 0;
        for (var t = now.IsAlive() ? now.Transform : null; t != null && !inside.Contains(t.SceneObject); t = t.Parent)
        {
            inside.Insert(depth++, t.SceneObject);
            EventDispatch.Send<IPointerEnterHandler, PointerEvent>(t.SceneObject, pointer, static (h, e) => h.OnPointerEnter(e));
        }
    }

    static bool IsWithin(SceneObject? o, Transform outer) => o.IsAlive() && o.Transform.IsBelow(outer);

    static SceneObject? FindPressed(SceneObject? target) =>
        EventDispatch.FindHandler<IPointerDownHandler>(target) ?? EventDispatch.FindHandler<IPointerClickHandler>(target);

    /// <param name="isAdmitted">Otherwise the press clicks nothing, but a list can still be dragged.</param>
    void Press(PointerEvent pointer, bool isAdmitted)
    {
        var target = TargetOf(pointer);
        pointer.Press = pointer.Current;
        pointer.PressPosition = pointer.Position;
        pointer.Delta = default;
        pointer.PressTime = Time.UnscaledNow;
        pointer.Clickable = isAdmitted ? EventDispatch.FindHandler<IPointerClickHandler>(target) : null;
        pointer.IsDragging = false;
        pointer.UsesDragThreshold = true;
        if (system.Selected != null && EventDispatch.FindHandler<ISelectHandler>(target) != system.Selected)
            system.Select(null);
        pointer.Pressed = null;
        if (isAdmitted)
            pointer.Pressed = EventDispatch.SendUp<IPointerDownHandler>(target, pointer, static (h, e) => h.OnPointerDown(e))
                ?? pointer.Clickable;
        pointer.PressedScale = pointer.Pressed?.Transform.WorldScale.X ?? 1;
        pointer.Dragged = EventDispatch.FindHandler<IDragHandler>(target);
        EventDispatch.Send<IPossibleDragHandler, PointerEvent>(pointer.Dragged, pointer, static (h, e) => h.OnPossibleDrag(e));
    }

    void Move(PointerEvent pointer, Vector2 position)
    {
        if (position == pointer.Position)
        {
            pointer.Delta = default;
            return;
        }
        Point(pointer, position);
        if (!pointer.Dragged.IsAlive() || !pointer.Dragged.IsActive)
            return;
        if (!pointer.IsDragging)
        {
            if (!HasStrayed(pointer, pointer.UsesDragThreshold ? system.DragThreshold : 0))
                return;
            pointer.IsDragging = true;
            if (pointer.Pressed != pointer.Dragged)
                EndPress(pointer);
            EventDispatch.Send<IBeginDragHandler, PointerEvent>(pointer.Dragged, pointer, static (h, e) => h.OnBeginDrag(e));
        }
        EventDispatch.Send<IDragHandler, PointerEvent>(pointer.Dragged, pointer, static (h, e) => h.OnDrag(e));
    }

    void Release(PointerEvent pointer)
    {
        var pressed = pointer.Pressed;
        EventDispatch.Send<IPointerUpHandler, PointerEvent>(pressed, pointer, static (h, e) => h.OnPointerUp(e));
        var clicked = EventDispatch.FindHandler<IPointerClickHandler>(TargetOf(pointer));
        // Who has pressed something free, or another price, does not pay what has come there before he lets go.
        if (clicked != null && clicked == pointer.Clickable && !(Costly.Of(clicked)?.StandsSince > pointer.PressTime))
            EventSystem.Click(clicked, pointer);
        EndDrag(pointer);
        pointer.Pressed = null;
        pointer.Clickable = null;
    }

    void Cancel(PointerEvent pointer)
    {
        EndPress(pointer);
        EndDrag(pointer);
    }

    static void EndPress(PointerEvent pointer)
    {
        EventDispatch.Send<IPointerUpHandler, PointerEvent>(pointer.Pressed, pointer, static (h, e) => h.OnPointerUp(e));
        pointer.Pressed = null;
        pointer.Clickable = null;
    }

    static void EndDrag(PointerEvent pointer)
    {
        if (pointer.IsDragging)
            EventDispatch.Send<IEndDragHandler, PointerEvent>(pointer.Dragged, pointer, static (h, e) => h.OnEndDrag(e));
        pointer.IsDragging = false;
        pointer.Dragged = null;
    }
}
