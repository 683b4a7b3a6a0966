using Engine;

namespace Varnholt.Tools;

public static class ParticleEffectExtensions
{
    /// <param name="isIndependentUpdate">Plays on in real time while the game stands still.</param>
    public static void SetUpdateMode(this ParticleSystem effect, bool isIndependentUpdate) =>
        effect.Main.UseUnscaledTime = isIndependentUpdate;

    /// <inheritdoc cref="SetUpdateMode(ParticleSystem, bool)"/>
    public static void SetUpdateMode(this ParticleSystem[] effects, bool isIndependentUpdate)
    {
        foreach (var effect in effects)
            effect.SetUpdateMode(isIndependentUpdate);
    }
}
