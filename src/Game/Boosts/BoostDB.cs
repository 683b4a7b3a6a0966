using System.Diagnostics.CodeAnalysis;
using Game.Config;
using Game.Models;

namespace Game.Boosts;

/// <summary>All boosts of the game.</summary>
public sealed class BoostDB : ScriptableDatabase<BaseBoostConfig>
{
    public bool TryGet(BoostTypeEnum type, [NotNullWhen(true)] out BaseBoostConfig? config)
    {
        config = Get(type);
        return config != null;
    }

    public BaseBoostConfig? Get(BoostTypeEnum type) => type == BoostTypeEnum.Unknown ? null : DB.Find(b => b.BoostType == type);
}
