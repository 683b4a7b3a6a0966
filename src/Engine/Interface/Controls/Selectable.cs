namespace Engine;

public enum SelectableState
{
    Normal = 0,
    Highlighted = 1,
    Pressed = 2,
    Selected = 3,
    Disabled = 4,
}

/// <summary>How a control shows its state.</summary>
public enum SelectableTransition
{
    None = 0,
    Color = 1,
    Sprite = 2,
    Animation = 3,
}

/// <summary>The tint of a control's graphic in each state.</summary>
[Authored]
public sealed class StateColors
{
    public Color Normal = Color.White;
    public Color Highlighted = Color.White;
    public Color Pressed = new(0.86f, 0.82f, 0.88f);
    public Color Selected = Color.White;
    public Color Disabled = new(0.78f, 0.76f, 0.82f);
    public float FadeSeconds = 0.08f;

    public Color this[SelectableState state] => state switch
    {
        SelectableState.Highlighted => Highlighted,
        SelectableState.Pressed => Pressed,
        SelectableState.Selected => Selected,
        SelectableState.Disabled => Disabled,
        _ => Normal,
    };
}

/// <summary>The picture of a control in each state; none is the normal one.</summary>
[Authored]
public sealed class StateSprites
{
    public Sprite? Highlighted, Pressed, Selected, Disabled;

    /// <summary>What stands on the picture's face and sinks with it when pressed, and how far.</summary>
    public RectTransform? Content;
    public float Sink = 8;

    public Sprite? this[SelectableState state] => state switch
    {
        SelectableState.Highlighted => Highlighted,
        SelectableState.Pressed => Pressed,
        SelectableState.Selected => Selected,
        SelectableState.Disabled => Disabled,
        _ => null,
    };

    /// <summary>Has the pictures of all states made in advance, so that the first press shows its own at once.</summary>
    internal void PrepareFor(Selectable shown)
    {
        Highlighted?.PrepareFor(shown);
        Pressed?.PrepareFor(shown);
        Selected?.PrepareFor(shown);
        Disabled?.PrepareFor(shown);
    }
}

/// <summary>
/// A control: it can be pointed at, pressed, chosen with keys and switched off, and shows all that.
/// The animator's triggers have the names of the states.
/// </summary>
public class Selectable : Behaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler,
    ISelectHandler, IDeselectHandler, IMoveHandler
{
    static readonly List<Selectable> _all = [];
    static readonly int[] _triggers = Array.ConvertAll(Enum.GetNames<SelectableState>(), Animator.Hash);

    [Authored] bool _interactable = true;
    [Authored] SelectableTransition _transition = SelectableTransition.Color;
    [Authored] Graphic? _targetGraphic;
    [Authored] StateColors _colors = new();
    [Authored] StateSprites _sprites = new();
    [Authored] bool _navigable = true;
    [Authored] int _keyOrder;
    [Authored] bool _ignoresRepetition;
    bool _isAllowed = true, _isPointerInside, _isPointerDown, _isSelected, _isSunk;

    static Selectable() => GameLoop.OnReset(_all.Clear);

    /// <summary>All active controls, in no order.</summary>
    public static IReadOnlyList<Selectable> All => _all;

    /// <summary>Whether the control itself is switched on, whatever the groups above say.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value)
                return;
            _interactable = value;
            if (!value)
                _isPointerDown = false;
            UpdateState(false);
        }
    }

    /// <summary>Whether the control can be used: it is switched on, and so are the groups above it.</summary>
    public bool IsInteractable => _interactable && _isAllowed;

    public SelectableTransition Transition { get => _transition; set => _transition = value; }

    /// <summary>The graphic that shows the state; by default the one beside the control.</summary>
    public Graphic? TargetGraphic { get => _targetGraphic ??= Get<Graphic>(); set => _targetGraphic = value; }

    public StateColors Colors { get => _colors; set => _colors = value; }

    public StateSprites Sprites { get => _sprites; set => _sprites = value; }

    /// <summary>Whether keys and controllers can reach the control.</summary>
    public bool Navigable { get => _navigable; set => _navigable = value; }

    /// <summary>
    /// The order of controls for keys: in a new window they begin at the lowest number, and of those at the upper left control.
    /// </summary>
    public int KeyOrder { get => _keyOrder; set => _keyOrder = value; }

    /// <summary>
    /// True when the control leads away from what the player has just opened: back, as a cross does, or on, into a level. It does not hear
    /// who presses once more than it takes.
    /// </summary>
    internal bool IgnoresRepetition => _ignoresRepetition;

    public virtual SelectableState State
    {
        get
        {
            if (!IsInteractable)
                return SelectableState.Disabled;
            if (_isPointerDown && _isPointerInside)
                return SelectableState.Pressed;
            if (_isSelected && EventSystem.Current is { ShowsFocus: true })
                return SelectableState.Selected;
            return _isPointerInside ? SelectableState.Highlighted : SelectableState.Normal;
        }
    }

    /// <summary>What takes the clicks for this control and its neighbours, as a rule their window. Arrow keys do not leave it.</summary>
    internal Raycaster? Sheet => GetInParents<Raycaster>(true);

    /// <summary>
    /// Whether the control stands for something of the world, which lies behind the whole interface. Only keys need it; pointers touch
    /// the thing itself.
    /// </summary>
    public virtual bool IsInWorld => false;

    public void Select() => EventSystem.Current?.Select(SceneObject);

    /// <summary>Shows a state. Called whenever it changes, and when the control appears (then at once).</summary>
    protected virtual void DoStateTransition(SelectableState state, bool instant)
    {
        switch (_transition)
        {
            case SelectableTransition.Color:
                TargetGraphic?.FadeTint(_colors[state], instant ? 0 : _colors.FadeSeconds);
                break;
            case SelectableTransition.Sprite when TargetGraphic is Image image:
                image.OverrideSprite = _sprites[state];
                SinkContent(state == SelectableState.Pressed);
                break;
            case SelectableTransition.Animation when Get<Animator>() is { } animator:
                foreach (var other in _triggers)
                    animator.ResetTrigger(other);
                animator.SetTrigger(_triggers[(int)state]);
                break;
        }
    }

    void SinkContent(bool sinks)
    {
        if (_isSunk == sinks || !_sprites.Content.IsAlive())
            return;
        _isSunk = sinks;
        _sprites.Content.AnchoredPosition += new Vector2(0, sinks ? -_sprites.Sink : _sprites.Sink);
    }

    protected void UpdateState(bool instant)
    {
        if (IsActiveAndEnabled)
            DoStateTransition(State, instant);
    }

    protected internal override void OnEnable()
    {
        _all.Add(this);
        _isAllowed = CanvasGroup.Allows(Transform);
        _isSelected = EventSystem.Current?.Selected == SceneObject;
        if (_transition == SelectableTransition.Sprite)
            _sprites.PrepareFor(this);
        UpdateState(true);
    }

    protected internal override void OnDisable()
    {
        _all.Remove(this);
        _isPointerDown = false;
        _isPointerInside = false;
        _isSelected = false;
        DoStateTransition(State, true);
    }

    protected internal override void OnGroupChanged()
    {
        var allowed = CanvasGroup.Allows(Transform);
        if (allowed == _isAllowed)
            return;
        _isAllowed = allowed;
        UpdateState(false);
    }

    protected internal override void OnParentChanged() => OnGroupChanged();

    public virtual void OnPointerEnter(PointerEvent e)
    {
        _isPointerInside = true;
        UpdateState(false);
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        _isPointerInside = false;
        UpdateState(false);
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (e.Button != PointerButton.Left || !IsInteractable)
            return;
        _isPointerDown = true;
        if (_navigable)
            EventSystem.Current?.Select(SceneObject);
        UpdateState(false);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (e.Button != PointerButton.Left)
            return;
        _isPointerDown = false;
        UpdateState(false);
    }

    public virtual void OnSelect()
    {
        _isSelected = true;
        UpdateState(false);
    }

    public virtual void OnDeselect()
    {
        _isSelected = false;
        UpdateState(false);
    }

    public virtual void OnMove(MoveDirection direction)
    {
        if (FindNext(direction) is { } next)
            next.Select();
    }

    /// <summary>The nearest control on that side.</summary>
    public virtual Selectable? FindNext(MoveDirection direction) => Navigation.Nearest(this, direction);
}
