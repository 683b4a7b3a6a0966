using Engine.Mixing;
using Engine.Synthesis;

namespace Engine;

/// <summary>
/// What is heard of an <see cref="EventPlayback"/>: it picks one of the event's sounds, waits until that is made, and
/// keeps a voice of the mixer where the event wants it. Without a device it does nothing.
/// </summary>
sealed class EventVoice
{
    const double Patience = 0.2;      // seconds; a tap that is heard later than this is worse than none
    const double Repeat = 0.04;      // seconds; sooner repeats are one sound to the ear
    const double Row = 1.2;      // seconds within which the next coin is the next step up

    SoundOutput? _output;
    Voice? _voice;
    SoundName _sound;
    double _begun;
    float _gain, _speed, _side;
    int _from, _turn;
    bool _waits;

    /// <summary>The voice, as long as it still plays this event's sound and not already another's.</summary>
    Voice? Own => _voice is { IsFree: false } voice && voice.Turn == _turn ? voice : null;

    public void Begin(EventPlayback playback)
    {
        _output = SoundSystem.Output;
        var description = playback.Event;
        if (_output == null || description.Play.Length == 0)
            return;
        _begun = Time.UnscaledNow;
        if (!description.Loops && (_begun - description.Last.At < Repeat || _output.Count(description) >= description.MostAtOnce))
            return;

        int turn = description.Starts.Length > 0 || _begun - description.Last.At < Row ? description.Last.Turn + 1 : 0;
        ref var chance = ref _output.Chance;
        int variant = PickOther(description.Play.Length, description.Last.Variant, ref chance);
        int take = PickOther(description.Takes, description.Last.Take, ref chance);
        description.Last = new(_begun, turn, variant, take);
        string name = description.Play[variant].Name;
        _sound = new SoundName(name, description.Keys[turn % description.Keys.Length], take);
        _from = description.Starts.Length == 0
            ? (int)(playback.Position * Acoustics.Rate)
            : _output.SampleOf(name, description.Starts[turn % description.Starts.Length]);
        _gain = (float)Acoustics.Gain(description.Volume + chance.Both() * description.Vary);
        _speed = (float)Math.Pow(2, chance.Both() * description.Detune / 12);
        _side = (float)chance.Both() * 0.1f * description.Vary;
        _waits = true;
        if (description.End.Name != null)
            _output.Clips.Find(new SoundName(description.End.Name));      // to be there when the loop ends
        Update(playback);
    }

    /// <summary>Picks one of several by chance, but never the one of the last time.</summary>
    /// <param name="last">-1 when there was none.</param>
    static int PickOther(int count, int last, ref Noise chance)
    {
        if (last < 0 || count < 2)
            return (int)(chance.Next() * count);
        return (last + 1 + (int)(chance.Next() * (count - 1))) % count;
    }

    public void Update(EventPlayback playback)
    {
        if (_waits)
            TryStart(playback);
        else if (Own is { } voice)
            Steer(voice, playback);
    }

    /// <summary>Ends the sound over some seconds; 0 is as fast as it goes without a click.</summary>
    public void Stop(float fade)
    {
        Own?.FadeOut(fade);
        LetGo();
    }

    public void LetGo()
    {
        if (Own is { } voice)
            voice.Event = null;
        _voice = null;
        _waits = false;
    }

    /// <summary>Plays what a loop ends with, beside the loop that fades out.</summary>
    public void PlayEnd(EventPlayback playback)
    {
        if (_output == null || playback.Event.End.Name == null)
            return;
        var clip = _output.Clips.Find(new SoundName(playback.Event.End.Name));
        if (clip == null || _output.FreeVoice(playback.Event.Priority) is not { } voice)
            return;
        Steer(voice, playback);
        voice.Event = null;
        voice.Start(clip, null, playback.Event.Bus.Index, 0, false);
    }

    void TryStart(EventPlayback playback)
    {
        var description = playback.Event;
        if (!description.Loops && Time.UnscaledNow - _begun > Math.Max(Patience, description.Seconds / 2))
        {
            _waits = false;
            return;
        }

        Clip? layer = null;
        foreach (var parameter in description.Parameters)
        {
            if (parameter.Layer.Name == null)
                continue;
            layer = _output!.Clips.Find(new SoundName(parameter.Layer.Name));
            if (layer == null)
                return;
        }

        if (_output!.Clips.Find(_sound) is not { } clip
            || (description.Loops && _output.Count(description) >= description.MostAtOnce)
            || _output.FreeVoice(description.Priority) is not { } voice)
            return;
        Steer(voice, playback);
        voice.Event = description;
        voice.Start(clip, layer, description.Bus.Index, _from, soft: clip.Loops || _from > 0);
        (_voice, _turn) = (voice, voice.Turn);
        _waits = false;
    }

    void Steer(Voice voice, EventPlayback playback)
    {
        float decibels = 0;
        for (int i = 0; i < playback.Event.Parameters.Count; i++)
        {
            var parameter = playback.Event.Parameters[i];
            float value = playback.ValueOf(i);
            decibels += float.Lerp(parameter.Volume.X, parameter.Volume.Y, value > 0 ? Math.Min(value, 1) : 0);
            if (parameter.Layer.Name != null)
                voice.LayerVolume = Loudness.Sane(value);
        }

        voice.Volume = _gain * playback.Volume * (float)Acoustics.Gain(decibels);
        voice.Speed = _speed * playback.Pitch;
        voice.Pan = _side + (playback.Place is { } place ? SoundOutput.SideOf(place.Position) : 0);
        voice.IsHeld = playback.StandsStill;
    }
}
