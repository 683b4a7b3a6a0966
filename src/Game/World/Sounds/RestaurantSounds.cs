using Engine;
using SVCore;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>Which sound belongs to a cue. A cue without one is silent.</summary>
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
