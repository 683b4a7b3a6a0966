using System.Diagnostics.CodeAnalysis;
using Game.Config;
using Game.Models;

namespace Game.Boosts;

public sealed class BoostDB : ScriptableDatabase<BaseBoostConfig>
{
    public bool TryGet(BoostTypeEnum type, [NotNullWhen(true)] out BaseBoostConfig? config) => (config = Get(type)) != null;

    public BaseBoostConfig? Get(BoostTypeEnum type) => type == BoostTypeEnum.Unknown ? null : DB.Find(b => b.BoostType == type);
}
