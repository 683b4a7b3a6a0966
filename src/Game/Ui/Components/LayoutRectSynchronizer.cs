using Engine;

namespace Game.Ui;

/// <summary>Lies exactly where another rectangle lies, though it hangs elsewhere: behind a list, or above a mask.</summary>
public sealed class LayoutRectSynchronizer : Behaviour
{
    [Authored] RectTransform _source = null!;
    RectTransform _area = null!;
    RectChangesDetector _detector = null!;

    protected override void OnWake()
    {
        _area = (RectTransform)Transform;
        _area.Pivot = _area.AnchorMin = _area.AnchorMax = new(0.5f);
        _detector = _source.SceneObject.GetOrAdd<RectChangesDetector>();
        _detector.OnResize += Synchronize;
        _detector.OnActiveStateChange += SceneObject.SetActive;
    }

    protected override void OnStart()
    {
        Synchronize();
        SceneObject.SetActive(_source.SceneObject.IsActive);
    }

    protected override void OnDestroy()
    {
        if (!_detector.IsAlive())
            return;
        _detector.OnResize -= Synchronize;
        _detector.OnActiveStateChange -= SceneObject.SetActive;
    }

    void Synchronize()
    {
        _area.SizeDelta = _source.Rect.Size;
        _area.LocalScale = _source.LocalScale;
        _area.Position = _source.Position;
        _area.Rotation = _source.Rotation;
    }
}
