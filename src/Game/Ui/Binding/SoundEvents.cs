using Engine;

namespace Serventa.Lumo.Bindings;

static class SoundEvents
{
    /// <summary>An instance to start; one that never sounds when there is no such event, which is logged.</summary>
    public static EventInstance CreateSafely(this EventReference sound)
    {
        if (!sound.IsSet)
            return default;
        try
        {
            return SoundSystem.CreateInstance(sound);
        }
        catch (KeyNotFoundException error)
        {
            Log.Exception(error);
            return default;
        }
    }
}
