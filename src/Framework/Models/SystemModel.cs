using Engine;
using Newtonsoft.Json;
using SVCore;
using Varnholt.Tools;

namespace GameModels;

/// <summary>
/// The player's settings for this device: sound, music, vibration and language. Other parts of the game can mute sound or music for a
/// while, whatever the player has set.
/// </summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class SystemModel : SaveableModel
{
    [JsonProperty("FirstLaunchDone")] public readonly Property<bool> FirstLaunchDone = new();

    /// <summary>The language of the game; empty until one was chosen.</summary>
    [JsonProperty("LanguageCode")] public readonly Property<string> LanguageCode = new("");

    /// <summary>A random name for this installation, which is made at the first start.</summary>
    [JsonProperty("InstallationId")] public readonly Property<string> InstallationId = new("");

    [JsonProperty("MusicVolume")] public readonly Property<float> MusicVolume = new(1);
    [JsonProperty("SoundVolume")] public readonly Property<float> SoundVolume = new(1);
    [JsonProperty("SoundOff")] public readonly Property<bool> SoundOff = new();
    [JsonProperty("MusicOff")] public readonly Property<bool> MusicOff = new();
    [JsonProperty("VibrationOff")] public readonly Property<bool> VibrationOff = new();

    bool _isConnected;

    public override string StorageKey => "GameModels.SystemModel";

    static ManagedBooleanValue SoundMute => ManagedBooleanGroups.Get("Sound");

    static ManagedBooleanValue MusicMute => ManagedBooleanGroups.Get("Music");

    public void ToggleSound() => SoundOff.Value = !SoundOff;

    public void ToggleMusic() => MusicOff.Value = !MusicOff;

    public void ToggleVibration() => VibrationOff.Value = !VibrationOff;

    /// <summary>Mutes all sounds for as long as at least one owner wants it.</summary>
    public static void SetSoundMuted(object owner, bool muted) => Hold(SoundMute, owner, muted);

    /// <summary>Mutes the music for as long as at least one owner wants it.</summary>
    public static void SetMusicMuted(object owner, bool muted) => Hold(MusicMute, owner, muted);

    protected internal override void Initialize()
    {
        if (InstallationId.Value == "")
            InstallationId.Value = Guid.NewGuid().ToString();
        if (LanguageCode.Value != "")
            Texts.Select(LanguageCode);
        if (_isConnected)
            return;
        _isConnected = true;
        SoundMute.Register(static muted => SoundController.Instance?.SetSoundMute(muted));
        MusicMute.Register(static muted => SoundController.Instance?.SetMusicMute(muted));
        Texts.LocaleChanged += locale => LanguageCode.Value = locale.Code;
        CoreHub.Events.OnGameEngineInitialize.AddListener(ApplyVolumes);
    }

    protected internal override void OnChanged()
    {
        base.OnChanged();
        Hold(SoundMute, null, SoundOff);
        Hold(MusicMute, null, MusicOff);
    }

    bool ApplyVolumes()
    {
        MusicVolume.Subscribe(static volume => SoundController.Instance?.SetMusicVolume(volume));
        SoundVolume.Subscribe(static volume => SoundController.Instance?.SetSoundVolume(volume));
        return true;
    }

    static void Hold(ManagedBooleanValue mute, object? owner, bool muted)
    {
        if (muted)
            mute.SetTrue(owner, flushRefCounter: true);
        else
            mute.SetFalse(owner, ignoreRefCounter: true);
    }
}
