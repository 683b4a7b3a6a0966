namespace Engine;

/// <summary>
/// Turns what pointers and keys do into events for controls: who is entered, pressed, clicked, dragged, scrolled and selected.
/// </summary>
[UpdateOrder(-100)]
public sealed class EventSystem : Behaviour
{
    static readonly List<EventSystem> _all = [];

    readonly Pointers _pointers;
    SceneObject? _selected;
    [Authored] float _dragThreshold = 10;
    [Authored] bool _usesKeys = true;

    static EventSystem() => GameLoop.OnReset(_all.Clear);

    public EventSystem() => _pointers = new(this);

    public static IReadOnlyList<EventSystem> All => _all;

    /// <summary>The one that was enabled last.</summary>
    public static EventSystem? Current => _all.Count == 0 ? null : _all[^1];

    /// <summary>How far a press may stray and still be a click: pixels on a screen of 96 dots an inch.</summary>
    public float DragThreshold { get => _dragThreshold; set => _dragThreshold = value; }

    /// <summary>Arrow keys, Enter and controllers operate the selected control.</summary>
    public bool UsesKeys { get => _usesKeys; set => _usesKeys = value; }

    /// <summary>The object that keys and controllers speak to.</summary>
    public SceneObject? Selected => _selected.IsAlive() ? _selected : null;

    /// <summary>The player navigates with keys, so the selected control stands out.</summary>
    public bool ShowsFocus { get; internal set; }

    protected internal override void OnEnable() => _all.Add(this);

    protected internal override void OnDisable()
    {
        _all.Remove(this);
        _pointers.CancelAll();
    }

    public void Select(SceneObject? o)
    {
        if (o == _selected) return;
        var before = _selected;
        _selected = o;
        EventDispatch.Send<IDeselectHandler, int>(before, 0, static (h, _) => h.OnDeselect());
        if (_selected == o) EventDispatch.Send<ISelectHandler, int>(o, 0, static (h, _) => h.OnSelect());
    }

    /// <summary>Whether the interface, and not the world, is under this pointer.</summary>
    public bool IsPointerOverInterface(int pointerId = PointerEvent.MouseLeft) => _pointers.Find(pointerId) is { Current.IsValid: true };

    /// <summary>Everything under a pointer, nearest to the player first.</summary>
    public void RaycastAll(PointerEvent e, List<PointerHit> hits)
    {
        hits.Clear();
        for (var i = 0; i < Raycaster.All.Count; i++)
        {
            try
            {
                Raycaster.All[i].Raycast(e, hits);
            }
            catch (Exception error)
            {
                Log.Exception(error, Raycaster.All[i]);
            }
        }
        PointerHits.Sort(hits, 0);
    }

    protected internal override void OnUpdate()
    {
        if (Current != this) return;
        _pointers.Update();
        if (_usesKeys) HandleKeys();
    }

    void HandleKeys()
    {
        if (Selected is not { IsActive: true } selected)
        {
            if (ReadMove() != null && FirstControl() is { } first)
            {
                ShowsFocus = true;
                first.Select();
            }
            return;
        }
        var isTyping = selected.Get<InputField>() is { IsEditing: true };
        if (ReadMove() is { } direction && !isTyping)
        {
            ShowsFocus = true;
            EventDispatch.Send<IMoveHandler, MoveDirection>(selected, direction, static (h, d) => h.OnMove(d));
        }
        else if (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.KeypadEnter) || Input.WasPressed(ControllerButton.South) || (!isTyping && Input.WasPressed(Key.Space)))
            EventDispatch.Send<ISubmitHandler, int>(selected, 0, static (h, _) => h.OnSubmit());
        else if (Input.WasPressed(Key.Escape) || Input.WasPressed(ControllerButton.East))
            EventDispatch.Send<ICancelHandler, int>(selected, 0, static (h, _) => h.OnCancel());
    }

    static MoveDirection? ReadMove()
    {
        if (Input.WasPressed(Key.Left) || Input.WasPressed(ControllerButton.Left)) return MoveDirection.Left;
        if (Input.WasPressed(Key.Right) || Input.WasPressed(ControllerButton.Right)) return MoveDirection.Right;
        if (Input.WasPressed(Key.Up) || Input.WasPressed(ControllerButton.Up)) return MoveDirection.Up;
        if (Input.WasPressed(Key.Down) || Input.WasPressed(ControllerButton.Down)) return MoveDirection.Down;
        return null;
    }

    /// <summary>The upper left control of the topmost canvas that has any.</summary>
    static Selectable? FirstControl()
    {
        Selectable? best = null;
        var bestOrder = long.MinValue;
        foreach (var control in Selectable.All)
        {
            if (!control.Navigable || !control.IsInteractable || control.GetInParents<Canvas>() is not { } canvas) continue;
            var place = control.Transform.Position;
            var order = (canvas.Rank << 20) + (long)(place.Y * 4 - place.X);
            if (order > bestOrder) (best, bestOrder) = (control, order);
        }
        return best;
    }

}
