using Engine;
using Game.Models;

namespace Game.World;

/// <summary>A counter of a currency. While it is captured it counts what has landed there, and not what the player has.</summary>
public interface IParticleTarget
{
    bool IsCaptured { get; }

    /// <summary>The place at which icons land.</summary>
    Transform? Transform { get; }

    void Capture();

    void Release();

    // The next two do nothing while the counter is not captured.

    /// <summary>Lets the counter count up or down to a value.</summary>
    void SetValue(long value);

    void SetValueInstant(long value);

    /// <summary>Called when the first icon of a flight lands.</summary>
    void HandleFirstParticle();
}

public readonly record struct ParticleTargetDescriptor(CurrencyTypeEnum Type, IParticleTarget? Component)
{
    public static ParticleTargetDescriptor Empty => default;
}
