using Engine;

namespace Game.Equipment;

public sealed class ToiletConfig : MultiLevelEquipmentConfig<ToiletConfig.ToiletLevelConfig>
{
    [Authored] ToiletKind Version;

    public override EquipmentType Code => Version.ToEquipmentCode();

    public double BonusPatience => CurrentLevelConfig?.BonusPatience ?? 0;

    public int Price => CurrentLevelConfig?.Price ?? 0;

    /// <summary>How many guests can use the toilet before it has to be cleaned.</summary>
    public int DirtyCount => CurrentLevelConfig?.DirtyCount ?? 0;

    [Authored]
    public sealed class ToiletLevelConfig : EquipmentConfigLevel
    {
        [Authored] double _bonusPatience;
        [Authored] int _price, _dirtyCount;

        /// <inheritdoc cref="TableConfigLevel.BonusPatience"/>
        public double BonusPatience { get => _bonusPatience; set => _bonusPatience = value; }

        public int Price { get => _price; set => _price = value; }

        public int DirtyCount { get => _dirtyCount; set => _dirtyCount = value; }
    }
}
