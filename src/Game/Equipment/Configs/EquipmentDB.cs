using System.Diagnostics.CodeAnalysis;
using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>All equipment that one restaurant can have. Where several pieces would do, the first one is meant.</summary>
public sealed class EquipmentDB : ScriptableDatabase<BaseEquipmentConfig>
{
    /// <summary>Finds equipment of a class, and with a code if one is given.</summary>
    public T? Get<T>(EquipmentType? code = null) where T : BaseEquipmentConfig
    {
        if (code == EquipmentType.Unknown)
            return null;
        foreach (var config in DB)
            if (config is T found && (code == null || config.Code == code))
                return found;
        return null;
    }

    public BaseEquipmentConfig? Get(EquipmentType code) => Get<BaseEquipmentConfig>(code);

    public bool TryGet(EquipmentType code, [NotNullWhen(true)] out BaseEquipmentConfig? config)
    {
        config = Get(code);
        return config != null;
    }
}
