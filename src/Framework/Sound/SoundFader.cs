using Engine;

namespace SVCore;

public enum SoundFaderState
{
    Silent = 0,
    FadeIn = 1,
    Play = 2,
    FadeOut = 3,
}

/// <summary>
/// Fades a sound in and out, also while the game is paused. A fade that is reversed half-way goes on from the present volume, and takes
/// half the time.
/// </summary>
public sealed class SoundFader(EventReference reference)
{
    float _from, _to, _seconds;
    double _startedAt;

    public EventReference Event { get; } = reference;

    /// <summary>The length of the sound in seconds.</summary>
    public float Length { get; private set; }

    public EventInstance Instance { get; private set; }

    public SoundFaderState State { get; private set; }

    public bool IsPlaying => Instance.IsValid && Instance.PlaybackState is PlaybackState.Playing or PlaybackState.Starting;

    public void Create(SoundController controller)
    {
        Instance = controller.CreateSoundEvent(Event);
        if (Instance.GetDescription(out var description) == SoundResult.Ok)
            Length = description!.Length / 1000f;
    }

    public void Play(float fadeSeconds)
    {
        if (fadeSeconds <= 0)
            State = SoundFaderState.Play;
        else
        {
            var from = State == SoundFaderState.FadeOut ? Level : 0;
            Fade(SoundFaderState.FadeIn, from, 1, fadeSeconds * (1 - from));
        }
        SetVolume(fadeSeconds <= 0 ? 1 : _from);
        Instance.Start();
    }

    public void Stop(float fadeSeconds)
    {
        if (State is SoundFaderState.Silent or SoundFaderState.FadeOut)
            return;
        if (fadeSeconds <= 0)
        {
            Silence();
            return;
        }
        var from = State == SoundFaderState.FadeIn ? Level : 1;
        Fade(SoundFaderState.FadeOut, from, 0, fadeSeconds * from);
    }

    /// <summary>The owner of the fader calls this once a frame.</summary>
    public void Tick()
    {
        if (State is SoundFaderState.FadeIn or SoundFaderState.FadeOut)
        {
            SetVolume(Level);
            if (Phase < 1)
                return;
            if (State == SoundFaderState.FadeOut)
                Silence();
            else
                State = SoundFaderState.Play;
        }
        else if (State == SoundFaderState.Play && !IsPlaying)
            State = SoundFaderState.Silent;
    }

    public void Release()
    {
        Instance.Stop(StopMode.Immediate);
        Instance.Release();
    }

    float Phase => _seconds <= 0 ? 1 : (float)Math.Clamp((Time.UnscaledNow - _startedAt) / _seconds, 0, 1);

    float Level => _from + (_to - _from) * Phase;

    void Fade(SoundFaderState state, float from, float to, float seconds)
    {
        State = state;
        _from = from;
        _to = to;
        _seconds = seconds;
        _startedAt = Time.UnscaledNow;
    }

    void Silence()
    {
        State = SoundFaderState.Silent;
        Instance.Stop(StopMode.Immediate);
    }

    void SetVolume(float volume)
    {
        var instance = Instance;
        instance.Volume = volume;
    }
}
