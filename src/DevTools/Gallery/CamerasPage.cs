using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: one room, seen by several cameras: a portrait of one guest after the other, an old film, and a spotlight.</summary>
public sealed class CamerasPage : BaseBindingBehaviourTarget
{
    const float Seconds = 3, Darkness = 0.6f, DarkenSeconds = 0.3f;
    const double Picture = 1.0 / 15;   // seconds between two on the screens
    const string Lit = "HighlightLayer";

    [Authored] Transform? _room = null;
    [Authored] Camera? _portrait = null, _film = null, _dark = null, _light = null;

    readonly TextureProperty _portraitPicture = new();
    readonly TextureProperty _filmPicture = new();
    readonly BoolProperty _isSpotlightOn = new();
    readonly List<RenderTexture> _screens = [];
    readonly List<SceneObject> _people = [];
    Vector3 _speed;
    float _darkness;
    int _shown = -1;
    double _nextPicture;

    protected override void OnStart()
    {
        foreach (var figure in _room!.SceneObject.GetAllInChildren<FigureRenderer>())
            _people.Add(figure.SceneObject);
        _portraitPicture.Value = Connect(_portrait!, 480, 480);
        _filmPicture.Value = Connect(_film!, 640, 360);
        _dark!.Rendered += context => context.Fill(new Color(0.07f, 0.03f, 0.07f, _darkness));
        _isSpotlightOn.Subscribe(_ => Light());
    }

    Sprite Connect(Camera camera, int width, int height)
    {
        var screen = new RenderTexture(width, height);
        _screens.Add(screen);
        camera.TargetTexture = screen;
        camera.Enabled = false;   // OnLateUpdate renders it
        return screen.Sprite;
    }

    protected override void OnDestroy()
    {
        foreach (var screen in _screens)
            screen.Dispose();
    }

    protected override void OnUpdate()
    {
        var turn = (int)(Time.Now / Seconds) % _people.Count;
        if (turn != _shown)
        {
            _shown = turn;
            Light();
        }
        var face = _people[turn].Transform.Position + new Vector3(0, 1.95f, -20);
        _portrait!.Transform.Position = Smoothing.Follow(_portrait.Transform.Position, face, ref _speed, 0.3f, Time.UnscaledDelta);
        var goal = _isSpotlightOn.Value ? Darkness : 0;
        _darkness += Math.Clamp(goal - _darkness, -1, 1) * Math.Min(1, Time.UnscaledDelta / DarkenSeconds * 2);
    }

    protected override void OnLateUpdate()
    {
        if (!Graphics.IsDrawing || Time.UnscaledNow < _nextPicture)
            return;
        _nextPicture = Time.UnscaledNow + Picture;
        _portrait!.Render();
        _film!.Render();
    }

    /// <summary>Moves the person in the light to a layer that a camera above the darkness draws once more.</summary>
    void Light()
    {
        _light!.CopyView(Camera.Main!);
        for (var i = 0; i < _people.Count; i++)
        {
            var layer = _isSpotlightOn.Value && i == _shown ? Layers.Named(Lit) : 0;
            foreach (var part in _people[i].GetAllInChildren<Transform>(true))
                part.SceneObject.Layer = layer;
        }
    }
}
