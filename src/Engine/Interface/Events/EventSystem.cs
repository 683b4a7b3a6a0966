namespace Engine;

/// <summary>
/// Turns what pointers and keys do into events for controls: who is entered, pressed, clicked, dragged, scrolled and selected.
/// </summary>
[UpdateOrder(-100)]
public sealed class EventSystem : Behaviour
{
    const double FirstStickStep = 0.4, NextStickSteps = 0.12;   // seconds

    static readonly List<EventSystem> _all = [];

    readonly Pointers _pointers;
    readonly PointerEvent _probe = new();
    readonly List<PointerHit> _probed = [];
    SceneObject? _selected;
    double _nextStickStep;
    [Authored] float _dragThreshold = 10;
    [Authored] bool _usesKeys = true;   // arrow keys, Enter and controllers operate the selected control

    static EventSystem() => GameLoop.OnReset(static () =>
    {
        _all.Clear();
        AreKeysLocked = false;
        Gate = null;
        Answering = null;
    });

    public EventSystem()
    {
        Focus = new(this);
        _pointers = new(this);
    }

    public static IReadOnlyList<EventSystem> All => _all;

    /// <summary>The event system that was enabled last.</summary>
    public static EventSystem? Current => _all.Count == 0 ? null : _all[^1];

    /// <summary>How far a press may stray and still be a click: pixels on a screen of 96 dots an inch.</summary>
    public float DragThreshold { get => _dragThreshold; set => _dragThreshold = value; }

    /// <summary>Whether nobody may operate controls with keys for a while.</summary>
    public static bool AreKeysLocked { get; set; }

    /// <summary>Says which objects the player may reach now, with whatever he has in his hand. Without it he may reach all.</summary>
    public static Predicate<SceneObject>? Gate { get; set; }

    /// <summary>The control that the player has just clicked or chosen. Nothing while the game does something by itself.</summary>
    public static SceneObject? Answering { get; private set; }

    public static bool IsOpen(SceneObject o) => Gate?.Invoke(o) != false;

    /// <summary>The object that keys and controllers speak to.</summary>
    public SceneObject? Selected => _selected.IsAlive() ? _selected : null;

    /// <summary>Whether the player navigates with keys, so that the selected control stands out.</summary>
    public bool ShowsFocus { get; internal set; }

    internal PressRule Rule { get; } = new();

    internal KeyFocus Focus { get; }

    /// <summary>Whether keys can reach the object now: nothing covers it, and it can be used.</summary>
    public bool IsReachable(SceneObject o) => Focus.IsReachable(o);

    protected internal override void OnEnable() => _all.Add(this);

    protected internal override void OnDisable()
    {
        _all.Remove(this);
        _pointers.CancelAll();
    }

    public void Select(SceneObject? o)
    {
        Give(o);
        Focus.Accept();
    }

    /// <summary>Gives the keys to an object by itself, without the player.</summary>
    internal void Give(SceneObject? o)
    {
        if (o == _selected)
            return;
        var before = _selected;
        _selected = o;
        EventDispatch.Send<IDeselectHandler, int>(before, 0, static (h, _) => h.OnDeselect());
        if (_selected == o)
            EventDispatch.Send<ISelectHandler, int>(o, 0, static (h, _) => h.OnSelect());
    }

    /// <summary>Whether the interface, and not the world, is under this pointer.</summary>
    public bool IsPointerOverInterface(int pointerId = PointerEvent.MouseLeft) => _pointers.Find(pointerId) is { Current.IsValid: true };

    /// <summary>
    /// Whether the interface, and not the world, got a press of this frame. The mouse may have pressed at several places.
    /// </summary>
    public bool IsPressOverInterface(int pointerId, Vector2 position) => _pointers.IsPressOverInterface(pointerId, position);

    /// <summary>Everything under a pointer that the player may reach, nearest to him first.</summary>
    public void RaycastAll(PointerEvent e, List<PointerHit> hits)
    {
        RaycastAllSeen(e, hits);
        for (var i = hits.Count - 1; Gate != null && i >= 0; i--)
            if (hits[i].Object is { } hit && !Gate(hit))
                hits.RemoveAt(i);
    }

    /// <summary>What the player sees at a place of the screen, whether he may reach it or not.</summary>
    internal PointerHit FindTop(Vector2 place)
    {
        _probe.Position = place;
        RaycastAllSeen(_probe, _probed);
        var top = _probed.Count > 0 ? _probed[0] : default;
        _probed.Clear();   // what was found may go
        return top;
    }

    static void RaycastAllSeen(PointerEvent e, List<PointerHit> hits)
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
        if (Current != this)
            return;
        _pointers.Update();
        if (_usesKeys && !AreKeysLocked)
            HandleKeys();
    }

    void HandleKeys()
    {
        if (Input.WasCancelled && Dropdown.Opened is { } list)
        {
            list.Close();
            list.Select();
            return;
        }
        // Whoever holds a controller has no pointer.
        ShowsFocus |= Input.WasPressed(ControllerButton.East) || Input.WasPressed(ControllerButton.Start);
        if (ShowsFocus)
            Focus.Follow();
        var move = ReadMove();
        if (move == null && !Input.WasConfirmed && !Input.WasCancelled)
            return;
        if (Selected is not { } selected || !Focus.IsReachable(selected))
        {
            // The first key only shows where the player is. To a price it takes an arrow.
            if (!Input.WasCancelled && (Focus.FindFirst() ?? (move != null ? Focus.FindFirstPrice() : null)) is { } first)
            {
                ShowsFocus = true;
                Focus.Begin(first);
            }
            return;
        }
        var isTyping = selected.Get<InputField>() is { IsEditing: true };
        if (Input.WasConfirmed && !isTyping && IsOpen(selected) && !Rule.Admits(selected, place: null))
            return;
        if (!Input.WasCancelled)
            Focus.Accept();   // Back leads away from where the keys are
        if (move is { } direction && !isTyping)
        {
            ShowsFocus = true;
            Rule.Forget();
            EventDispatch.Send<IMoveHandler, MoveDirection>(selected, direction, static (h, d) => h.OnMove(d));
        }
        else if (!IsOpen(selected))
            return;
        else if (Input.WasConfirmed && !(isTyping && Input.WasPressed(Key.Space)))
            Submit(selected);
        else if (Input.WasCancelled)
            EventDispatch.Send<ICancelHandler, int>(selected, 0, static (h, _) => h.OnCancel());
    }

    static void Submit(SceneObject selected)
    {
        Answering = selected;
        EventDispatch.Send<ISubmitHandler, int>(selected, 0, static (h, _) => h.OnSubmit());
        Answering = null;
        Costly.Of(selected)?.StandAnew();
    }

    internal static void Click(SceneObject control, PointerEvent e)
    {
        Answering = control;
        EventDispatch.Send<IPointerClickHandler, PointerEvent>(control, e, static (h, e) => h.OnPointerClick(e));
        Answering = null;
        Costly.Of(control)?.StandAnew();
    }

    MoveDirection? ReadMove()
    {
        // Held keys come again, as in a text.
        var typing = Input.Typing;
        for (var i = 0; i < typing.Count; i++)
        {
            if (typing[i].Kind != DeviceEventKind.KeyDown)
                continue;
            switch (typing[i].Key)
            {
                case Key.Left or Key.A: return MoveDirection.Left;
                case Key.Right or Key.D: return MoveDirection.Right;
                case Key.Up or Key.W: return MoveDirection.Up;
                case Key.Down or Key.S: return MoveDirection.Down;
            }
        }
        if (Input.WasPressed(ControllerButton.Left))
            return MoveDirection.Left;
        if (Input.WasPressed(ControllerButton.Right))
            return MoveDirection.Right;
        if (Input.WasPressed(ControllerButton.Up))
            return MoveDirection.Up;
        if (Input.WasPressed(ControllerButton.Down))
            return MoveDirection.Down;
        return ReadStick();
    }

    /// <summary>The arrow that a stick stands for now. A stick that is held goes on step by step.</summary>
    MoveDirection? ReadStick()
    {
        var stick = Input.Stick(ControllerStick.Left);
        if (stick.LengthSquared() < 0.25f)
        {
            _nextStickStep = 0;
            return null;
        }
        if (Time.UnscaledNow < _nextStickStep)
            return null;
        _nextStickStep = Time.UnscaledNow + (_nextStickStep == 0 ? FirstStickStep : NextStickSteps);
        if (Math.Abs(stick.X) > Math.Abs(stick.Y))
            return stick.X < 0 ? MoveDirection.Left : MoveDirection.Right;
        return stick.Y < 0 ? MoveDirection.Down : MoveDirection.Up;
    }
}
