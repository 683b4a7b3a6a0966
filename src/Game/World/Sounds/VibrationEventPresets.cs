namespace Game.World;

/// <summary>Says which vibration belongs to each moment of the game.</summary>
public static class VibrationEventPresets
{
    public const HapticType VibrationEnabled = HapticType.CustomInstantMediumImpact;
    public const HapticType UIInteraction = HapticType.Selection;
    public const HapticType UIParticleArrived = HapticType.Selection;
    public const HapticType LevelWon = HapticType.MediumImpact;
    public const HapticType LevelFailed = HapticType.LightTriple;
    public const HapticType ChestLanded = HapticType.CustomInstantMediumImpact;
    public const HapticType ChestOpen = HapticType.Selection;
    public const HapticType ChestUnpacked = HapticType.Selection;
    public const HapticType DeliveryUnpacked = HapticType.MediumImpact;
    public const HapticType DeliveryLanded = HapticType.LightImpact;
    public const HapticType EquipmentUpgradeExplosion = HapticType.LightImpact;
    public const HapticType BattlepassRewardUnlocked = HapticType.Selection;
    public const HapticType BattlepassTierReached = HapticType.Selection;
    public const HapticType CollectableTierReached = HapticType.Selection;
    public const HapticType CollectableRewardPresented = HapticType.LightImpact;
    public const HapticType WishCompleted = HapticType.Selection;
    public const HapticType InGameBoostExplosion = HapticType.MediumImpact;
    public const HapticType RatingPositionChanged = HapticType.Selection;
    public const HapticType RatingPositionFinalized = HapticType.MediumImpact;
}
