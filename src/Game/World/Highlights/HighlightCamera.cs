using Engine;
using SVCore;

namespace Game.World;

/// <summary>Draws lit things over the darkness, from where another camera sees them.</summary>
public sealed class HighlightCamera : Behaviour
{
    readonly List<TutorialHighlight> _looked = [];
    IDisposable? _following;

    /// <summary>What it draws.</summary>
    public HashSet<TutorialHighlight> DockedNodes { get; } = [];

    public Camera? OriginCam { get; private set; }

    public Camera CapturedCam { get; private set; } = null!;

    /// <summary>None for the camera of the world.</summary>
    public Canvas? OriginCanvas { get; private set; }

    internal static HighlightCamera Make(string name, int layer, float depth, Camera? origin, Canvas? canvas)
    {
        var o = new SceneObject(name) { Layer = layer };
        o.KeepAcrossScenes();
        var camera = o.Add<HighlightCamera>();
        camera.Init(origin, canvas);
        camera.CapturedCam.Depth = depth;
        return camera;
    }

    public void Init(Camera? origin, Canvas? canvas)
    {
        (OriginCam, OriginCanvas, CapturedCam) = (origin, canvas, SceneObject.GetOrAdd<Camera>());
        CapturedCam.Skips = shown => Highlighter.HasOtherCamera(shown, this);
        Sync();
    }

    /// <summary>Sees the same as the other camera, but only its own layer.</summary>
    public void Sync()
    {
        CapturedCam.Clear = CameraClear.Depth;
        CapturedCam.LayerMask = 1 << SceneObject.Layer;
        // With another room comes another main camera.
        if (!OriginCam.IsAlive() || !OriginCam.IsActiveAndEnabled)
            OriginCam = (OriginCanvas.IsAlive() ? OriginCanvas.ViewCamera : Camera.Main) ?? OriginCam;
        if (OriginCam.IsAlive())
            CapturedCam.CopyView(OriginCam);
    }

    protected override void OnEnable() => _following = FrameStreams.EveryLateUpdate.Subscribe(_ => Follow());

    protected override void OnDisable() => _following?.Dispose();

    void Follow()
    {
        Sync();
        _looked.AddRange(DockedNodes);
        foreach (var node in _looked)
        {
            if (node.Target.IsAlive())
                node.Light();
            else
                Highlighter.Unhighlight(node.Target);
        }
        _looked.Clear();
    }

    protected override void OnDestroy()
    {
        Highlighter.Forget(this);
        if (!CoreHub.IsQuitting)
            HighlightFader.ResetShadow();
    }
}
