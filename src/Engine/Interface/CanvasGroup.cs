namespace Engine;

/// <summary>Fades, locks or lets through everything below one object together.</summary>
public sealed class CanvasGroup : Behaviour
{
    [Authored] float _alpha = 1;
    [Authored] bool _interactable = true, _blocksRaycasts = true, _ignoreParentGroups;

    public float Alpha { get => _alpha; set => _alpha = Math.Clamp(value, 0, 1); }

    /// <summary>A colour on top of everything below.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Whether the controls below can be used.</summary>
    public bool Interactable { get => _interactable; set => Change(ref _interactable, value); }

    /// <summary>Whether the pointer touches what is below. If not, it goes through to what lies behind.</summary>
    public bool BlocksRaycasts { get => _blocksRaycasts; set => Change(ref _blocksRaycasts, value); }

    /// <summary>Whether groups further up have no say over this one.</summary>
    public bool IgnoreParentGroups { get => _ignoreParentGroups; set => Change(ref _ignoreParentGroups, value); }

    /// <summary>
    /// Lets all buttons of something that comes be dark, and get bright together until they answer. The rest is bright at once, and so are
    /// cards and rows that can be tapped, but do not look like buttons.
    /// </summary>
    public static void BrightenButtons(SceneObject shown, double seconds)
    {
        foreach (var control in shown.GetAllInChildren<Selectable>(includeInactive: true))
        {
            if (control.Transition != SelectableTransition.None)
                control.SceneObject.GetOrAdd<CanvasGroup>().Brighten(seconds);
            control.Get<Costly>()?.AnswerIn(seconds);   // as long as it costs something, it sets its brightness itself
        }
    }

    void Brighten(double seconds)
    {
        Tween.Kill(this);
        Tint = Costly.Dark;
        Tween.Color(() => Tint, tint => Tint = tint, Color.White, (float)seconds).SetEase(Ease.Linear).SetUnscaled().SetTarget(this);
    }

    /// <summary>How opaque the groups on and above an object let it be.</summary>
    public static float AlphaAt(Transform place)
    {
        var alpha = 1f;
        for (var t = place; t != null; t = t.Parent)
        {
            if (t.SceneObject.Get<CanvasGroup>() is not { Enabled: true } group)
                continue;
            alpha *= group._alpha;
            if (group._ignoreParentGroups)
                break;
        }
        return alpha;
    }

    /// <summary>Whether the groups on and above an object leave its controls usable.</summary>
    public static bool Allows(Transform place)
    {
        for (var t = place; t != null; t = t.Parent)
        {
            if (t.SceneObject.Get<CanvasGroup>() is not { Enabled: true } group)
                continue;
            if (!group._interactable)
                return false;
            if (group._ignoreParentGroups)
                return true;
        }
        return true;
    }

    protected internal override void OnEnable() => Announce();

    protected internal override void OnDisable() => Announce();

    void Change(ref bool field, bool value)
    {
        if (field == value)
            return;
        field = value;
        if (IsActiveAndEnabled)
            Announce();
    }

    void Announce()
    {
        Transform.MarkTreeChanged();
        SceneObject.Tell(static c => c.OnGroupChanged(), below: true);
    }
}
