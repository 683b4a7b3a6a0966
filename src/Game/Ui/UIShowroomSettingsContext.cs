using Binding;
using GameModels;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>How loud the game is. The player's choice is kept, and the game waits for it.</summary>
public sealed class UIShowroomSettingsContext : BaseUIContext
{
    readonly FloatProperty _soundVolume = new(1);
    readonly FloatProperty _musicVolume = new(1);

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => Deactivate<UIShowroomSettingsContext>();

    /// <summary>As loud as on the first day, if the player means it.</summary>
    public void AskToRestore() => UIMessageBoxContext.ShowYesNo(Text("restore_title"), Text("restore_question"), Text("restore_yes"), () =>
    {
        _soundVolume.Value = 1;
        _musicVolume.Value = 1;
    }, Text("restore_no"));

    static string Text(string entry) => LocalizationKeys.Localize("Showroom//" + entry);

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.PauseManager.Pause(this);
        var settings = CoreHub.Models.Get<SystemModel>();
        Connect(_soundVolume, settings.SoundVolume);
        Connect(_musicVolume, settings.MusicVolume);
    }

    protected override void OnDeactivate()
    {
        CoreHub.PauseManager.Unpause(this);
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
