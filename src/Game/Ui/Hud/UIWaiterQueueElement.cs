using Binding;
using Engine;
using Game.Equipment;
using Game.World;

namespace Game.Ui;

/// <summary>Says over a piece of equipment when its turn comes.</summary>
public sealed class UIWaiterQueueElement : BaseBindingBehaviourTarget
{
    /// <summary>The room that the marker takes, in units of the interface. Several markers over one place stand on each other.</summary>
    public Vector2 Size = new(60, 60);

    public readonly StringProperty Text = new("");

    const float BounceStrength = 6;

    IDisposable? _light;

    /// <summary>Lifts the marker above the darkness of a lesson, or lets it go back.</summary>
    public void SetLit(bool isLit)
    {
        if (isLit == (_light != null))
            return;
        _light?.Dispose();
        _light = isLit ? Highlighter.Hold(SceneObject) : null;
    }

    /// <summary>Draws the eye to the marker.</summary>
    public void Bounce() => PlacementTweens.PlayClickBounce(Transform, BounceStrength);

    protected override void OnDisable()
    {
        base.OnDisable();
        SetLit(false);
    }

    protected override void OnDestroy()
    {
        Tween.Kill(Transform);
        base.OnDestroy();
    }
}
