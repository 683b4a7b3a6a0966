using System.Diagnostics.CodeAnalysis;
using Game.Config;

namespace Game.Progression;

public sealed class EnhancementParametersDB : ScriptableDatabase<EnhancementParameterConfig>
{
    public bool TryGet(EquipmentParameter parameter, [NotNullWhen(true)] out EnhancementParameterConfig? config) => (config = DB.Find(p => p.Type == parameter)) != null;
}
