using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Plays sounds of the interface by what they mean, single sounds and music, and sets the volumes. A sound that fails is only logged.
/// </summary>
public sealed class SoundController : Behaviour
{
    static readonly List<LoopedTripleSound> _activeFXList = [];

    [Authored] SoundConfiguration? _configs;
    readonly Bus _busMaster = SoundSystem.GetBus("bus:/");
    readonly Bus _busMusic = SoundSystem.GetBus("bus:/Music");
    readonly Bus _busSound = SoundSystem.GetBus("bus:/Sound");
    readonly Bus _busFX = SoundSystem.GetBus("bus:/Sound/FX");
    readonly Bus _busUI = SoundSystem.GetBus("bus:/Sound/UI");

    static SoundController() => GameLoop.OnReset(static () =>
    {
        _activeFXList.Clear();
        Instance = null;
    });

    public static SoundController? Instance { get; private set; }

    [field: Authored] public JukeBox MusicController { get; private set; } = new();

    public void PlayUISound(UISoundType type)
    {
        if (_configs != null && _configs.Events.TryGetValue(type, out var reference))
            Play2DSound(reference, 1);
    }

    /// <summary>Plays the event once.</summary>
    /// <returns>Its length in seconds; 0 when there is nothing to play.</returns>
    public float Play2DSound(EventReference reference, float volume = 1)
    {
        var instance = CreateSoundEvent(reference, start: false);
        if (instance.GetDescription(out var description) != SoundResult.Ok)
            return 0;
        instance.Volume = volume;
        instance.Start();
        instance.Release();
        return description!.Length / 1000f;
    }

    /// <summary>Makes a sound for a caller who stops and releases it himself.</summary>
    /// <returns>The sound; an instance that does nothing when the reference is empty or wrong.</returns>
    public EventInstance CreateSoundEvent(EventReference reference, bool start = false)
    {
        if (!reference.IsSet)
            return default;
        try
        {
            var instance = SoundSystem.CreateInstance(reference);
            if (start)
                instance.Start();
            return instance;
        }
        catch (Exception error)
        {
            Prod.LogException(error);
            return default;
        }
    }

    /// <summary>Ticks the sound until all its parts are silent.</summary>
    public void Follow(LoopedTripleSound sound) => _activeFXList.Add(sound);

    /// <inheritdoc cref="JukeBox.Play"/>
    public void PlayMusic(MusicType type, EventReference own = default) => MusicController.Play(type, own);

    public void SetPreset(SoundPreset preset) => MusicController.SetPreset(preset);

    /// <summary>Pauses all sounds, and lets the sound device sleep.</summary>
    public void SetSoundEnginePaused(bool paused)
    {
        SoundSystem.IsPaused = paused;
        if (paused)
            SoundSystem.Suspend();
        else
            SoundSystem.Resume();
    }

    public void SetMasterVolume(float volume) => _busMaster.Volume = volume;

    public void SetSoundVolume(float volume) => _busSound.Volume = volume;

    public void SetFXVolume(float volume) => _busFX.Volume = volume;

    public void SetUIVolume(float volume) => _busUI.Volume = volume;

    public void SetMusicVolume(float volume) => _busMusic.Volume = volume;

    public void SetMasterMute(bool mute) => _busMaster.IsMuted = mute;

    public void SetSoundMute(bool mute) => _busSound.IsMuted = mute;

    public void SetMusicMute(bool mute) => _busMusic.IsMuted = mute;

    public static void CleanUp() => _activeFXList.Clear();

    protected override void OnWake()
    {
        Instance = this;
        MusicController.Create = reference => CreateSoundEvent(reference);
    }

    protected override void OnUpdate()
    {
        for (var i = _activeFXList.Count - 1; i >= 0; i--)
        {
            _activeFXList[i].Tick();
            if (_activeFXList[i].IsReleased || !_activeFXList[i].IsActive)
                _activeFXList.RemoveAt(i);
        }
        // No music begins on the loading screen, because a new player goes on from there to a level, which has other music.
        if (CoreHub.Core is not { LoadingScreen.IsActive: true })
            MusicController.Tick();
    }
}
