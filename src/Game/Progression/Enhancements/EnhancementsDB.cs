using System.Diagnostics.CodeAnalysis;
using Game.Config;

namespace Game.Progression;

/// <summary>All upgrades of one restaurant.</summary>
public sealed class EnhancementsDB : ScriptableDatabase<EnhancementConfig>
{
    public bool TryGet(string id, [NotNullWhen(true)] out EnhancementConfig? config)
    {
        config = DB.Find(known => known.Id == id);
        return config != null;
    }

    /// <summary>The upgrade that makes this very thing better.</summary>
    public EnhancementConfig? FindByTarget(object target)
    {
        foreach (var enhancement in DB)
            foreach (var own in enhancement.Targets)
                if (ReferenceEquals(own, target))
                    return enhancement;
        return null;
    }
}
