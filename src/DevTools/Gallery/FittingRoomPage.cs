using Binding;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: who there is, what they can do and wear, and a camera of its own that takes their picture.</summary>
public sealed class FittingRoomPage : BaseBindingBehaviourTarget
{
    const int PhotoSize = 420;
    static readonly Vector3 _studio = new(0, -10000, 0);   // where no other camera looks

    static readonly string[] _people = ["waiter", "administrator", "Girl2", "Man3", "OldMan1", "Teenager1", "Girl4", "Man5"];

    [Authored] FigureGraphic? _stage = null;

    readonly ListProperty<Choice> _acts = new();
    readonly ListProperty<Choice> _clothes = new();
    readonly CommandProperty _next = new();
    readonly CommandProperty _takePhoto = new();
    readonly TextureProperty _photo = new();

    FigureRenderer _model = null!;
    Camera _camera = null!;
    RenderTexture? _target;
    int _person = -1;

    protected override void OnWake()
    {
        _next.Subscribe(_ => ShowNext());
        _takePhoto.Subscribe(_ => TakePhoto());
        _acts.OnClick += act => Play((Choice)act!);
        _clothes.OnClick += cloth => Dress((Choice)cloth!);
    }

    protected override void OnStart()
    {
        var studio = Assets.Template("templates/gallery/studio")!.Copy(_studio, Quaternion.Identity);
        _model = studio.GetInChildren<FigureRenderer>()!;
        _camera = studio.GetInChildren<Camera>(true)!;
        _target = new(PhotoSize, PhotoSize);
        _camera.TargetTexture = _target;
        ShowNext();
        TakePhoto();
    }

    protected override void OnDestroy() => _target?.Dispose();

    void ShowNext()
    {
        _person = (_person + 1) % _people.Length;
        _stage!.Data = _model.Data = Assets.Load<FigureData>("skeletons/" + _people[_person]);
        var data = _stage.Data!;
        _acts.Fill(data.Animations.Count, i => new Choice(data.Animations[i].Name));
        _clothes.Fill(data.Skins.Count, i => new Choice(data.Skins[i].Name));
        Play(_acts.Find(static act => act.Id == "idle")!);
    }

    void Play(Choice act)
    {
        foreach (var other in _acts)
            other.IsChosen = other == act;
        foreach (var tracks in (FigureTracks[])[_stage!.Tracks!, _model.Tracks!])
        {
            tracks.Set(0, act.Id, loop: false);
            tracks.Queue(0, act.Id, loop: true);
        }
    }

    /// <summary>Puts a piece of clothing on or off. Where two pieces hide each other, the one further down the list is seen.</summary>
    void Dress(Choice cloth)
    {
        cloth.IsChosen = !cloth.IsChosen;
        var skin = new FigureSkin("chosen");
        skin.Add(_stage!.Data!.DefaultSkin);
        foreach (var worn in _clothes)
            if (worn.IsChosen)
                skin.Add(_stage.Data.FindSkin(worn.Id)!);
        _stage.Figure!.Skin = _model.Figure!.Skin = skin;
    }

    void TakePhoto()
    {
        var area = _model.Figure!.Area;
        _camera.OrthographicSize = area.Height * 0.3f;
        _camera.Transform.LocalPosition = new(0, area.YMax - area.Height * 0.28f, -10);
        _camera.Render();
        _photo.Value = _target!.ReadSprite();
    }
}
