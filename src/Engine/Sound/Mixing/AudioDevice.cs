using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Synthesis;
using SDL;
using static SDL.SDL3;

namespace Engine.Mixing;

/// <summary>The computer's sound output, which asks a mixer for samples from a thread of its own.</summary>
sealed unsafe class AudioDevice : IDisposable
{
    readonly Mixer _mixer;
    readonly float[] _samples = new float[4096];
    GCHandle _self;
    SDL_AudioStream* _stream;
    bool _hasFailed;

    AudioDevice(Mixer mixer)
    {
        _mixer = mixer;
        _self = GCHandle.Alloc(this);
    }

    /// <summary>Opens the sound device. None when there is no such device; the reason is logged, and the game stays silent.</summary>
    public static AudioDevice? Open(Mixer mixer)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Message($"No sound: {SDL_GetError()}");
            return null;
        }

        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512"u8);      // 11 ms: a tap and its sound are one
        var device = new AudioDevice(mixer);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Acoustics.Rate };
        device._stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Ask, GCHandle.ToIntPtr(device._self));
        if (device._stream != null)
        {
            SDL_ResumeAudioStreamDevice(device._stream);
            return device;
        }

        Log.Message($"No sound: {SDL_GetError()}");
        device.Dispose();
        return null;
    }

    public void Suspend() => SDL_PauseAudioStreamDevice(_stream);

    public void Resume() => SDL_ResumeAudioStreamDevice(_stream);

    public void Dispose()
    {
        if (_stream != null)
            SDL_DestroyAudioStream(_stream);      // returns when the callback no longer runs
        _stream = null;
        if (_self.IsAllocated)
            _self.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ask(IntPtr self, SDL_AudioStream* stream, int bytes, int total)
    {
        if (GCHandle.FromIntPtr(self).Target is AudioDevice device)
            device.Answer(stream, bytes / sizeof(float));
    }

    void Answer(SDL_AudioStream* stream, int count)
    {
        fixed (float* samples = _samples)
        {
            for (; count > 0; count -= _samples.Length)
            {
                var part = _samples.AsSpan(0, Math.Min(count, _samples.Length));
                Fill(part);
                SDL_PutAudioStreamData(stream, (IntPtr)samples, part.Length * sizeof(float));
            }
        }
    }

    /// <summary>Mixes the next samples. An exception must not leave the callback: it would end the program.</summary>
    void Fill(Span<float> samples)
    {
        try
        {
            _mixer.Fill(samples);
        }
        catch (Exception exception)
        {
            samples.Clear();
            if (!_hasFailed)
                Log.Exception(exception);
            _hasFailed = true;
        }
    }
}
