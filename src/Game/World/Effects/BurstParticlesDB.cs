using Engine;
using Game.Models;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>Says how each currency flies to its counter.</summary>
public sealed class BurstParticlesDB : Asset
{
    public BurstParticles DefaultTemplate = null!;

    [Authored] public readonly EngineSerializedDictionary<CurrencyTypeEnum, BurstParticles> BurstTemplates = [];

    public BurstParticles GetTemplate(CurrencyTypeEnum type) => BurstTemplates.GetValueOrDefault(type) ?? DefaultTemplate;
}
