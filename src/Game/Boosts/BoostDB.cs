using System.Diagnostics.CodeAnalysis;
using Engine;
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

    /// <summary>Reports also boosts that nobody could use or see.</summary>
    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        var factory = new BoostHandlerFactory();
        foreach (var boost in DB)
            if (factory.Create(boost) == null)
                Assets.Report(boost, $"BoostHandlerFactory does not say what a {boost.GetType().Name} of the type {boost.BoostType} does");
        foreach (var type in BoostParameterMap.ForSale)
            if (Get(type) == null)
                report($"there is no {type}, which the game sells");
    }
}
