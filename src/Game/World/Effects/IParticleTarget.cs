using Engine;
using Game.Models;

namespace Game.World;

/// <summary>Something on the screen that counts a currency. While that flies to it, it counts what has landed and not what the player has.</summary>
public interface IParticleTarget
{
    bool IsCaptured { get; }

    /// <summary>Where things land.</summary>
    Transform? Transform { get; }

    void Capture();

    void Release();

    // Both count only while it is captured.

    void SetValue(long value);

    void SetValueInstant(long value);

    /// <summary>Something lands, and more will follow.</summary>
    void HandleFirstParticle();
}

public readonly record struct ParticleTargetDescriptor(CurrencyTypeEnum Type, IParticleTarget? Component)
{
    public static ParticleTargetDescriptor Empty => default;
}
