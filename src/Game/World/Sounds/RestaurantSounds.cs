using Engine;
using SVCore;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>Plays the sound that content has chosen for a cue. A cue without a sound is silent.</summary>
public sealed class RestaurantSounds : Asset
{
    [Authored(HasEveryKey = true)] readonly EngineSerializedDictionary<RestaurantSoundCue, ClipInfo> _clips = [];

    public void Play(RestaurantSoundCue cue)
    {
        if (_clips.TryGetValue(cue, out var clip))
            CoreHub.SoundController.Play2DSound(clip.EventReference);
    }

    [Authored]
    public struct ClipInfo
    {
        public EventReference EventReference;
    }
}
