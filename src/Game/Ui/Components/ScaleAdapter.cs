using Engine;

namespace Game.Ui;

/// <summary>Grows and shrinks with a rectangle, for what has no size of its own, such as particles.</summary>
public sealed class ScaleAdapter : Behaviour
{
    [Authored] RectTransform _target = null!;

    /// <summary>The size of the rectangle at which nothing is scaled.</summary>
    [Authored] Vector2 _oneScaleSize = Vector2.One;

    RectChangesDetector? _detector;
    bool _isDirty;

    protected override void OnStart()
    {
        _detector = _target.SceneObject.GetOrAdd<RectChangesDetector>();
        _detector.OnResize += FollowAtFrameEnd;
    }

    protected override void OnDestroy()
    {
        if (_detector.IsAlive())
            _detector.OnResize -= FollowAtFrameEnd;
    }

    void FollowAtFrameEnd()
    {
        if (_isDirty)
            return;
        _isDirty = true;
        Follow().Forget();
    }

    async Task Follow()
    {
        await Wait.EndOfFrame();
        _isDirty = false;
        if (this.IsAlive() && _target.IsAlive())
            Transform.LocalScale = new(_target.Rect.Size / _oneScaleSize, 1);
    }
}
