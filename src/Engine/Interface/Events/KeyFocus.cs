namespace Engine;

/// <summary>
/// Keeps the keys where the player looks. They reach what a pointer could touch, and the rows to which a list can scroll.
/// What opens over the control that has them takes them over, and the control gets them back afterwards.
/// By themselves they never go to what costs something.
/// </summary>
sealed class KeyFocus(EventSystem system)
{
    const double SearchPause = 0.05;   // seconds; while a window comes there is nothing to find

    readonly PointerEvent _probe = new();
    readonly List<PointerHit> _hits = [];
    readonly List<SceneObject> _before = [];   // those that lost the keys, the newest last
    Selectable? _last;
    Raycaster? _lastSheet;
    Vector2 _lastPlace;
    bool _isInPlace;   // its list has shown it
    bool _isLed;         // there is nothing else for the player to go to
    bool _isBeginning;   // the keys are where a new screen begins, as far as it has come
    double _nextSearch;

    /// <summary>Whether the player himself went to the selected control, or has used it. Otherwise the game selected it for him.</summary>
    public bool IsAccepted { get; private set; }

    /// <summary>Brings the keys where they belong. Called once a frame, while the player uses keys.</summary>
    public void Follow()
    {
        var selected = system.Selected;
        if (selected != null && IsReachable(selected))
        {
            if (selected.Get<Selectable>() is { } control)
                Remember(control);
            if ((!IsAccepted || _isLed) && IsTimeToSearch())
                Improve();
            return;
        }
        if (selected != null)
        {
            _before.RemoveAll(static o => !o.IsAlive());
            if (IsAccepted && !_isLed)
                _before.Add(selected);
            system.Give(null);
        }
        IsAccepted = false;
        if (!IsTimeToSearch() || IsWindowMoving())
            return;
        var known = FindFormer() ?? FindNeighbour();
        _isBeginning = known == null;
        system.Give(known ?? FindFirst());
    }

    /// <summary>Moves the keys on to where they belong, until the player uses them there: a screen comes in parts.</summary>
    void Improve()
    {
        if (_isLed)
        {
            if (!HasChoice())
                return;
            _isLed = false;
            IsAccepted = false;
            _isBeginning = true;
        }
        if (FindFormer() is { } former)
        {
            _isBeginning = false;
            system.Give(former);
        }
        else if (_isBeginning && FindFirst() is { } first)
            system.Give(first);
    }

    /// <summary>Shows a player who takes to the keys where he is.</summary>
    public void Begin(SceneObject first)
    {
        IsAccepted = false;
        _isBeginning = true;
        system.Give(first);
    }

    /// <summary>Notes that the player goes on from where he is: what lost the keys in this window, or in one over it, is over.</summary>
    public void Accept()
    {
        IsAccepted = true;
        _isLed = system.Selected?.Get<Selectable>() is { IsInWorld: false } && !HasChoice();
        if (_isLed || system.Selected is not { } selected)
            return;
        var sheet = selected.GetInParents<Raycaster>(true);
        var i = _before.FindIndex(one => one.IsAlive() && one.GetInParents<Raycaster>(true) == sheet);
        if (i >= 0)
            _before.RemoveRange(i, _before.Count - i);
    }

    /// <summary>Whether keys can reach anything else. A lesson may ask for one control, and closes all others.</summary>
    bool HasChoice()
    {
        foreach (var control in Selectable.All)
            if (control.SceneObject != system.Selected && IsReachable(control))
                return true;
        return false;
    }

    bool IsTimeToSearch()
    {
        if (Time.UnscaledNow < _nextSearch)
            return false;
        _nextSearch = Time.UnscaledNow + SearchPause;
        return true;
    }

    /// <summary>
    /// Whether the control that was selected last lies under a window that is opening or closing, and so takes no clicks.
    /// </summary>
    bool IsWindowMoving()
    {
        if (_before.Count == 0 || _before[^1] is not { IsDestroyed: false, IsActive: true } last)
            return false;
        return last.Get<Selectable>() is { Transform: RectTransform area } control && Touch(control, area).IsSwallowed;
    }

    void Remember(Selectable control)
    {
        if (control != _last)
        {
            _last = control;
            _isInPlace = false;
        }
        (_lastSheet, _lastPlace) = (control.Sheet, Navigation.Center(control));
        if (!_isInPlace)
            _isInPlace = control.GetInParents<ScrollRect>()?.Approach((RectTransform)control.Transform, Time.UnscaledDelta) != false;
    }

    /// <summary>Whether keys can reach an object. One that is no control hears them wherever it is, as long as it is active.</summary>
    public bool IsReachable(SceneObject o) => o.IsActive && (o.Get<Selectable>() is not { } control || IsReachable(control, control));

    /// <summary>Whether the pointer would touch the control, or its list would show it to those who are in the list already.</summary>
    public bool IsReachable(Selectable control, Selectable? from = null)
    {
        if (!control.IsActiveAndEnabled || !control.Navigable || !control.IsInteractable || control.Transform is not RectTransform area)
            return false;
        if (control.IsInWorld)
            return EventSystem.IsOpen(control.SceneObject) && !Touch(control, area).IsValid;
        if (control.Sheet == null)
            return true;   // nothing can cover it
        if (control.GetInParents<ScrollRect>() is not { } list || list.IsInView(area))
            return Touch(control, area) is { IsSwallowed: false, Object: { } touched } && touched.Transform.IsBelow(control.Transform);
        return from != null && from.Transform.IsBelow(list.Transform) && EventSystem.IsOpen(control.SceneObject)
            && Touch(control, list.Viewport) is { IsSwallowed: false } hit && hit.Caster == control.Sheet;
    }

    /// <summary>What the pointer would touch in the middle of that area.</summary>
    PointerHit Touch(Selectable control, RectTransform area)
    {
        var center = area.ToWorldPoint(new(area.Rect.Center, 0));
        var screen = control.GetInParents<Canvas>()?.ViewCamera?.WorldToScreen(center) ?? center;
        _probe.Position = new(screen.X, screen.Y);
        system.RaycastAll(_probe, _hits);
        var first = _hits.Count > 0 ? _hits[0] : default;
        _hits.Clear();   // what was touched may go
        return first;
    }

    /// <summary>The free control where keys begin: on the topmost sheet that has any.</summary>
    public SceneObject? FindFirst() => FindFirst(isPrice: false);

    /// <summary>The control where an arrow begins if all that can be reached costs something.</summary>
    public SceneObject? FindFirstPrice() => FindFirst(isPrice: true);

    SceneObject? FindFirst(bool isPrice)
    {
        Selectable? best = null;
        foreach (var control in Selectable.All)
            if ((best == null || ComesFirst(control, best)) && IsPrice(control.SceneObject) == isPrice && IsReachable(control))
                best = control;
        return best?.SceneObject;
    }

    static bool IsPrice(SceneObject control) => Costly.Of(control) != null;

    /// <summary>The newest object that lost the keys and can have them again, unless a newer one has them already.</summary>
    SceneObject? FindFormer()
    {
        for (var i = _before.Count - 1; i >= 0 && (_before[i] != system.Selected || system.Selected == null); i--)
            if (_before[i].IsAlive() && !IsPrice(_before[i]) && IsReachable(_before[i]))
                return _before[i];
        return null;
    }

    /// <summary>The control nearest to one that has gone or is of no use any more, while its window is still there.</summary>
    SceneObject? FindNeighbour()
    {
        Selectable? best = null;
        var nearest = float.MaxValue;
        foreach (var control in Selectable.All)
        {
            if (control.Sheet != _lastSheet)
                continue;
            var distance = Vector2.Distance(Navigation.Center(control), _lastPlace);
            if (distance >= nearest || IsPrice(control.SceneObject) || !IsReachable(control))
                continue;
            best = control;
            nearest = distance;
        }
        return best?.SceneObject;
    }

    static bool ComesFirst(Selectable a, Selectable b)
    {
        var (rankA, rankB) = (a.GetInParents<Canvas>()?.Rank ?? 0, b.GetInParents<Canvas>()?.Rank ?? 0);
        if (rankA != rankB)
            return rankA > rankB;
        if (a.IsInWorld != b.IsInWorld)
            return a.IsInWorld;   // when nothing covers it, the player is there
        if (a.Sheet != b.Sheet && a.Sheet != null && b.Sheet != null)
            return b.Sheet.Transform.ComesBefore(a.Sheet.Transform);
        if (a.KeyOrder != b.KeyOrder)
            return a.KeyOrder < b.KeyOrder;
        var (placeA, placeB) = (a.Transform.Position, b.Transform.Position);
        return placeA.Y * 4 - placeA.X > placeB.Y * 4 - placeB.X;
    }
}
