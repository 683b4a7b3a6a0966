using Binding;
using GameModels;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game;

/// <summary>How loud the game is. The player's choice is kept.</summary>
public sealed class UIShowroomSettingsContext : BaseUIContext
{
    readonly FloatProperty _soundVolume = new(1);
    readonly FloatProperty _musicVolume = new(1);

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => Deactivate<UIShowroomSettingsContext>();

    protected override void OnActivate()
    {
        base.OnActivate();
        var settings = CoreHub.Models.Get<SystemModel>();
        Connect(_soundVolume, settings.SoundVolume);
        Connect(_musicVolume, settings.MusicVolume);
    }

    protected override void OnDeactivate()
    {
        CoreHub.Models.Get<SystemModel>().SaveIfDirty();
        base.OnDeactivate();
    }

    protected override void OnShadowClicked() => Close();

    void Connect(FloatProperty shown, Property<float> stored)
    {
        shown.Value = stored;
        shown.Subscribe(value => stored.Value = value).AddTo(OnDeactivateDisposables);
    }
}
