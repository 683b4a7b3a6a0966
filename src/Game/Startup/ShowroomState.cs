using Engine;
using Game.Ui;
using SVCore;

namespace Game.Startup;

/// <summary>A café to look at, with a window that shows what every window of the game can do.</summary>
public sealed class ShowroomState : BaseState
{
    const string CafeTemplate = "templates/showroom";

    SceneObject? _cafe;

    protected override void OnPreload() => Preload<UIShowroomContext>();

    protected override void OnActivate()
    {
        _cafe = Assets.Template(CafeTemplate)?.Copy();
        Activate<UIShowroomContext>();
        CoreHub.SoundController.PlayMusic(MusicType.Menu);
    }

    protected override void OnDeactivate() => _cafe?.Destroy();
}
