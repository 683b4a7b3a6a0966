using Engine;

namespace Game.World;

/// <summary>Short names for what the café plays.</summary>
static class Sounds
{
    public static void Play(string path, float volume = 1)
    {
        var sound = SoundSystem.CreateInstance(path);
        sound.Volume = volume;
        sound.Start();
        sound.Release();
    }
}
