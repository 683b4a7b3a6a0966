using Engine;

namespace Game.World;

public static class SoundEventTools
{
    /// <summary>Releases a sound. Unless that is to happen immediately, it plays to its end.</summary>
    public static void StopAndRelease(ref EventInstance sound, bool immediately)
    {
        if (sound.IsValid)
        {
            if (immediately)
                sound.Stop(StopMode.Immediate);
            sound.Release();
        }
        sound = default;
    }
}
