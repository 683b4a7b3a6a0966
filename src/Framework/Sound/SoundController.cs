using Engine;

namespace SVCore;

/// <summary>Plays the sounds of the interface and the music.</summary>
public sealed class SoundController : Behaviour
{
    public void PlayUISound(UISoundType type) { }
}
