using System.Diagnostics.CodeAnalysis;
using Game.Config;

namespace Game.Progression;

/// <summary>How each number of equipment is shown to the player.</summary>
public sealed class EnhancementParametersDB : ScriptableDatabase<EnhancementParameterConfig>
{
    public bool TryGet(EquipmentParameter parameter, [NotNullWhen(true)] out EnhancementParameterConfig? config)
    {
        config = DB.Find(known => known.Type == parameter);
        return config != null;
    }
}
