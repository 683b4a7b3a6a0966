using Engine;

namespace Game.World;

/// <summary>Lights its object from when it is shown until it is gone.</summary>
public sealed class HighlightThis : Behaviour
{
    protected override void OnEnable() => Highlighter.Highlight(SceneObject);

    protected override void OnDestroy() => Highlighter.Unhighlight(SceneObject);
}

/// <summary>Lights its object as soon as something else is lit, but never makes it dark for its own sake.</summary>
public sealed class HighlightThisIfAnyOther : Behaviour
{
    bool _isLit;

    protected override void OnUpdate()
    {
        if (_isLit || !Highlighter.IsAnyHighlighted)
            return;
        _isLit = true;
        if (Highlighter.Highlight(SceneObject))
            Highlighter.GetRecord(SceneObject)?.SetDark(false).AddChangedCallback(() => _isLit = false);
    }

    protected override void OnDestroy() => Highlighter.Unhighlight(SceneObject);
}
