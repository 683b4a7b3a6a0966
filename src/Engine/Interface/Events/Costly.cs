namespace Engine;

/// <summary>
/// Marks a control that costs something. It is dark when it appears, moves or changes, brightens evenly, and stays bright when it answers;
/// <see cref="PressRule"/> says after how many seconds.
/// </summary>
[Requires(typeof(CanvasGroup))]
public sealed class Costly : Behaviour
{
    internal static readonly Color Dark = new(0.62f, 0.58f, 0.72f);

    const float Rest = 6;             // pixels by which it may move and still stand there
    const double BrightSeconds = 0.1; // between two looks at what lies over it, once it answers

    CanvasGroup _group = null!;
    Vector2 _place;
    double _nextLook;
    double _answersFrom;   // when its window, which has come by itself, begins to hear the player
    int _content;

    /// <summary>Since when it has stood there for the player to see: uncovered, unmoved and unchanged.</summary>
    public double StandsSince { get; private set; }

    /// <summary>Whether the last press before it stood there lies on it.</summary>
    internal bool WasPressedAlready { get; private set; }

    /// <summary>Whether it has stood there long enough to answer.</summary>
    public bool IsReady => !IsActiveAndEnabled || Time.UnscaledNow >= StandsSince + SecondsToStand;

    double SecondsToStand =>
        Math.Max(WasPressedAlready ? PressRule.SecondsToStop : PressRule.SecondsToSee, _answersFrom - StandsSince);

    /// <summary>The mark of a control that can be used; none when it costs nothing.</summary>
    internal static Costly? Of(SceneObject? control)
    {
        if (!control.IsAlive() || control.Get<Selectable>() is not { IsInteractable: true })
            return null;
        return control.Get<Costly>() is { IsActiveAndEnabled: true } mark ? mark : null;
    }

    /// <summary>Whether a place on the screen lies on it.</summary>
    internal bool Contains(Vector2 screen) =>
        Area.TryScreenToLocal(screen, GetInParents<Canvas>()?.ViewCamera, out var local) && Area.Rect.Contains(local);

    RectTransform Area => (RectTransform)Transform;

    protected internal override void OnWake() => _group = Get<CanvasGroup>()!;

    protected internal override void OnEnable() => StandAnew();

    protected internal override void OnDisable() => _group.Tint = Color.White;

    protected internal override void OnLateUpdate()
    {
        var middle = Middle;
        var content = Describe(Transform, 0);
        var canBeUsed = Of(SceneObject) != null;
        if (!canBeUsed || content != _content || Vector2.Distance(middle, _place) > Rest || !IsSeen(middle))
        {
            _content = content;
            _place = middle;
            StandAnew();
        }
        var brightness = canBeUsed ? (float)((Time.UnscaledNow - StandsSince) / SecondsToStand) : 1;
        _group.Tint = Color.Lerp(Dark, Color.White, brightness);
    }

    /// <summary>Lets it answer after so many seconds at the earliest, because its window hears nobody until then.</summary>
    internal void AnswerIn(double seconds) => _answersFrom = Time.UnscaledNow + seconds;

    /// <summary>Lets it begin anew to stand there, because it is no longer what the player has seen, or he has just paid.</summary>
    internal void StandAnew()
    {
        StandsSince = Time.UnscaledNow;
        WasPressedAlready = EventSystem.Current?.Rule.WasPressed(this) == true;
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

    bool IsSeen(Vector2 middle)
    {
        if (GetInParents<ScrollRect>()?.IsInView(Area) == false || CanvasGroup.AlphaAt(Transform) < 0.5f)
            return false;
        // To look takes long, and no press gets through what has come over it meanwhile.
        if (Time.UnscaledNow < _nextLook)
            return true;
        if (EventSystem.Current?.FindTop(middle).Object is not { } top || !top.Transform.IsBelow(Transform))
            return false;
        if (IsReady)
            _nextLook = Time.UnscaledNow + BrightSeconds;
        return true;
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
}
