using Engine;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Lets the darkness between lit things and all others come and go.</summary>
public sealed class HighlightFader : Behaviour
{
    const float Depth = 997;   // below the cameras of lit things
    const float Speed = 5;     // of the full darkness, a second

    static HighlightFader? _instance;

    readonly HashSet<HighlightCamera> _active = [];
    float _opacity;
    bool? _isDarkOverride;

    static HighlightFader() => GameLoop.OnReset(static () => _instance = null);

    /// <summary>The darkness of the game, which is made when it is first needed. Null while the game ends.</summary>
    public static HighlightFader? Instance
    {
        get
        {
            if (!_instance.IsAlive() && !CoreHub.IsQuitting)
                _instance = Make();
            return _instance;
        }
    }

    /// <summary>How dark everything is that is not lit, from 0 to 1.</summary>
    public float Opacity => _opacity;

    public Color Color { get; set; } = new Color32(17, 8, 18, 129);

    static HighlightFader Make()
    {
        var o = new SceneObject("HighlightDarkLayer");
        o.KeepAcrossScenes();
        var camera = o.Add<Camera>();
        camera.Depth = Depth;
        camera.Clear = CameraClear.Nothing;
        camera.LayerMask = 0;
        camera.Enabled = false;
        var fader = o.Add<HighlightFader>();
        fader.Enabled = false;
        camera.Rendered += context => context.Fill(fader.Shade);
        return fader;
    }

    Color Shade => Color.WithAlpha(Color.A * Phase.Ease(_opacity, EaseType.EaseInOutSine));

    public void Register(HighlightCamera camera)
    {
        _active.Add(camera);
        Enabled = true;
    }

    /// <summary>Ends a camera that has nothing left to draw, or keeps it until the darkness has gone.</summary>
    public void Release(HighlightCamera camera)
    {
        if (!camera.IsAlive() || camera.DockedNodes.Count > 0)
            return;
        _active.Remove(camera);
        if (!Enabled)
            camera.SceneObject.DestroyNow();   // at the end of the frame it would take with it what was lit since
    }

    /// <summary>Makes the screen dark or light, whatever is lit. With null the lit things decide again.</summary>
    public void SetDarkLayerOverride(bool? isDark)
    {
        _isDarkOverride = isDark;
        Enabled |= isDark == true;
    }

    internal static void ResetShadow()
    {
        if (CoreHub.IsGameRunning)
            CoreHub.ContextManager.ResetShadowColor();
    }

    protected override void OnEnable() => Get<Camera>()!.Enabled = true;

    protected override void OnDisable() => Get<Camera>()!.Enabled = false;

    protected override void OnLateUpdate()
    {
        _opacity = Math.Clamp(_opacity + (IsDarkWanted() ? Speed : -Speed) * Time.UnscaledDelta, 0, 1);
        if (_opacity > 0)
        {
            if (CoreHub.IsGameRunning)
                CoreHub.ContextManager.SubtractFromShadow(Shade);
            return;
        }
        Enabled = false;
        ResetShadow();
        Highlighter.EndFading();
    }

    bool IsDarkWanted()
    {
        if (_isDarkOverride is { } isDark)
            return isDark;
        foreach (var camera in _active)
            foreach (var node in camera.DockedNodes)
                if (node.Dark && node.Target is { IsDestroyed: false, IsActive: true })   // what is not there needs no darkness
                    return true;
        return false;
    }
}
