using Game.Config;

namespace Game.Progression;

/// <summary>Writes single numbers into the levels of an upgrade.</summary>
public sealed class EnhancementConfigPatcher : IConfigPatcher
{
    public void Apply(object config, int levelIndex, EquipmentParameter parameter, double value)
    {
        var level = ((EnhancementConfig)config).GetLevel(levelIndex);
        switch (parameter)
        {
            case EquipmentParameter.DeliveryTime: level.DeliveryTime = Numbers.ToInt(value); break;
            case EquipmentParameter.RecommendedLevel: level.RecommendedRestaurantLevel = Numbers.ToInt(value); break;
            case EquipmentParameter.UpgradePointsPrice: level.UpgradePointsPrice = Numbers.ToInt(value); break;
            case EquipmentParameter.SoftPrice: level.SoftPrice = Numbers.ToInt(value); break;
        }
    }
}
