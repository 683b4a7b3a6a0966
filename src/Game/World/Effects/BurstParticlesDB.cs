using Engine;
using Game.Models;
using Varnholt.Tools.Collections;

namespace Game.World;

/// <summary>What a flight of each currency looks like.</summary>
public sealed class BurstParticlesDB : Asset
{
    public BurstParticles DefaultTemplate = null!;

    [Authored] public readonly EngineSerializedDictionary<CurrencyTypeEnum, BurstParticles> BurstTemplates = [];

    public BurstParticles GetTemplate(CurrencyTypeEnum type) => BurstTemplates.GetValueOrDefault(type) ?? DefaultTemplate;
}
