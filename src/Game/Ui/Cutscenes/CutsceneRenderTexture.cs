using Engine;

namespace Game.Ui;

/// <summary>Freezes what one camera of a film sees, and lets it stand behind the film as a picture.</summary>
public sealed class CutsceneRenderTexture : Behaviour
{
    /// <summary>Carries the picture, which has the size of one unit.</summary>
    public Transform TranslationRoot = null!;

    public Camera MainCamera = null!;

    [Authored] Camera _captureCamera = null!;
    [Authored] MeshRenderer _quad = null!;
    RenderTexture? _picture;

    public void CreateAndAssign()
    {
        Clear();
        _picture = new((int)Screen.Size.X, (int)Screen.Size.Y);
        var height = MainCamera.OrthographicSize * 2;
        TranslationRoot.LocalScale = new(height * MainCamera.Aspect, height, 1);
        _quad.SetQuad(new(-0.5f, -0.5f, 1, 1));
        _quad.Sprite = _picture.Sprite;
        _captureCamera.TargetTexture = _picture;
        _captureCamera.Render();
    }

    public void Clear()
    {
        if (_captureCamera.IsAlive())
            _captureCamera.TargetTexture = null;
        if (_quad.IsAlive())
            _quad.Sprite = null;
        _picture?.Dispose();
        _picture = null;
    }

    protected override void OnDestroy() => Clear();
}
