namespace Engine;

/// <summary>
/// Marks a control that costs something. It is dark when it appears, and fully bright just when it answers; <see cref="PressRule"/> says
/// when that is.
/// </summary>
[Requires(typeof(CanvasGroup))]
public sealed class Costly : Behaviour
{
    public enum Cost
    {
        /// <summary>Coins, or whatever else can be earned or bought.</summary>
        Money = 0,

        /// <summary>Only time.</summary>
        Time = 1,
    }

    static readonly Color _dark = new(0.62f, 0.58f, 0.72f);

    const float Rest = 6;             // pixels by which it may move and still stand there
    const double BrightSeconds = 0.1; // between two looks at what lies over it, once it answers

    [Authored] Cost _takes;
    CanvasGroup _group = null!;
    Vector2 _place;
    double _nextLook;
    int _content;
    bool _isNew;

    public Cost Takes => _takes;

    /// <summary>True when it stands in a window that has opened by itself.</summary>
    public bool ComesUnasked => GetInParents<Raycaster>() is { IsUnasked: true };

    /// <summary>Since when it has stood there for the player to see: uncovered, unmoved and unchanged.</summary>
    internal double StandsSince { get; private set; }

    /// <summary>Whether a press would be answered now.</summary>
    public bool IsReady =>
        !IsActiveAndEnabled || EventSystem.Current is not { } system || system.Rule.AnswersAt(this) <= Time.UnscaledNow;

    /// <summary>The mark of a control that can be used; none when it costs nothing.</summary>
    internal static Costly? Of(SceneObject? control)
    {
        if (!control.IsAlive() || control.Get<Selectable>() is not { IsInteractable: true })
            return null;
        return control.Get<Costly>() is { IsActiveAndEnabled: true } mark ? mark : null;
    }

    /// <summary>Lets it begin anew to light up, because the player has not chosen to be there.</summary>
    internal void Surprise() => StandsSince = Time.UnscaledNow;

    /// <summary>Whether a place on the screen lies on it.</summary>
    internal bool Contains(Vector2 screen) =>
        Area.TryScreenToLocal(screen, GetInParents<Canvas>()?.ViewCamera, out var local) && Area.Rect.Contains(local);

    RectTransform Area => (RectTransform)Transform;

    protected internal override void OnWake() => _group = Get<CanvasGroup>()!;

    protected internal override void OnEnable()
    {
        _isNew = true;
        StandsSince = Time.UnscaledNow;
    }

    protected internal override void OnDisable() => _group.Tint = Color.White;

    protected internal override void OnLateUpdate()
    {
        if (EventSystem.Current is not { } system)
            return;
        Watch(system);
        Shine(system.Rule);
    }

    /// <summary>
    /// Notes when it has come, moved or changed. What the player himself brings about he is looking at: then it counts since when its
    /// window is there.
    /// </summary>
    void Watch(EventSystem system)
    {
        var middle = Middle;
        var content = Describe(Transform, 0);
        var list = GetInParents<ScrollRect>();
        var hasMoved = Vector2.Distance(middle, _place) > Rest;
        var hasChanged = _isNew || hasMoved || content != _content;
        if (hasMoved)
            _place = middle;
        _content = content;
        _isNew = false;
        if (list != null && !list.IsInView(Area))
            return;   // scrolled out of sight, and as it was when it comes back
        if (CanvasGroup.AlphaAt(Transform) < 0.5f || IsCovered(system, middle))
            StandsSince = Time.UnscaledNow;
        else if (hasChanged && (list is { IsMovedByHand: true } || system.Rule.HasChosen(this)))
            StandsSince = GetInParents<Raycaster>()?.Since ?? 0;
        else if (hasChanged)
            StandsSince = Time.UnscaledNow;
    }

    Vector2 Middle
    {
        get
        {
            var world = Area.ToWorldPoint(new(Area.Rect.Center, 0));
            var screen = GetInParents<Canvas>()?.ViewCamera?.WorldToScreen(world) ?? world;
            return new(screen.X, screen.Y);
        }
    }

    bool IsCovered(EventSystem system, Vector2 middle)
    {
        if (Time.UnscaledNow < _nextLook)
            return false;
        if (system.FindTop(middle).Object is not { } top || !top.Transform.IsBelow(Transform))
            return true;
        // To look takes long, and no press gets through what has come over it meanwhile.
        if (IsReady)
            _nextLook = Time.UnscaledNow + BrightSeconds;
        return false;
    }

    /// <summary>
    /// A number for all that is written and painted there. It changes with the price and with the thing that is sold, but not with the
    /// picture of a state, such as the frame of the keys.
    /// </summary>
    static int Describe(Transform part, int before)
    {
        var components = part.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Text text)
                before = HashCode.Combine(before, text.Content);
            else if (components[i] is Image { Sprite: { } sprite })
                before = HashCode.Combine(before, sprite);
        }
        for (var i = 0; i < part.ChildCount; i++)
            if (part.GetChild(i) is { SceneObject.IsActive: true } child)
                before = Describe(child, before);
        return before;
    }

    void Shine(PressRule rule)
    {
        var wait = Math.Max(0, rule.AnswersAt(this) - Time.UnscaledNow);
        var phase = 1 - Math.Min(1, (float)(wait / PressRule.SecondsToSee));
        _group.Tint = Color.Lerp(_dark, Color.White, phase * phase * phase);
    }
}
