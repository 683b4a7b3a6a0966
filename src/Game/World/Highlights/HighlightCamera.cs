using Engine;
using SVCore;

namespace Game.World;

/// <summary>Draws lit things over the darkness, from where another camera sees them.</summary>
public sealed class HighlightCamera : Behaviour
{
    readonly List<TutorialHighlight> _nodesNow = [];   // a copy, for nodes that go out leave the set
    IDisposable? _following;

    /// <summary>The lit things that this camera draws.</summary>
    public HashSet<TutorialHighlight> DockedNodes { get; } = [];

    /// <summary>The camera that sees the same things while they are not lit.</summary>
    public Camera? OriginCam { get; private set; }

    /// <summary>The camera that draws the lit things.</summary>
    public Camera CapturedCam { get; private set; } = null!;

    /// <summary>The canvas on which the lit things lie. Null for things of the room.</summary>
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
        OriginCam = origin;
        OriginCanvas = canvas;
        CapturedCam = SceneObject.GetOrAdd<Camera>();
        CapturedCam.Skips = shown => Highlighter.HasOtherCamera(shown, this);
        Sync();
    }

    /// <summary>Lets this camera see the same part of the world as the other one, but only its own layer.</summary>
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
        _nodesNow.AddRange(DockedNodes);
        foreach (var node in _nodesNow)
        {
            if (node.Target.IsAlive())
                node.Light();
            else
                Highlighter.Unhighlight(node.Target);
        }
        _nodesNow.Clear();
    }

    protected override void OnDestroy()
    {
        Highlighter.Forget(this);
        if (!CoreHub.IsQuitting)
            HighlightFader.ResetShadow();
    }
}
