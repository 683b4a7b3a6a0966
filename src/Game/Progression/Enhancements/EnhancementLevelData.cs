using Engine;
using Game.Config;
using Game.Models;

namespace Game.Progression;

/// <summary>A level of an upgrade: what it costs, and how long it takes to arrive.</summary>
[Authored]
public sealed class EnhancementLevelData
{
    [Authored] LocalizedString Name, _description;
    [Authored] int _upgradePointsPrice, _softPrice, _deliveryTime, _recommendedRestaurantLevel;
    EnhancementConfig? _parent;

    public LocalizedString LocalizedName => Name;

    public LocalizedString Description => _description;

    public int UpgradePointsPrice { get => _upgradePointsPrice; set => _upgradePointsPrice = value; }

    public int SoftPrice { get => _softPrice; set => _softPrice = value; }

    /// <param name="currency">See <see cref="EnhancementsContext.GetUpgradeCurrency"/>.</param>
    public CurrencyAmount GetPrice(CurrencyTypeEnum currency) =>
        new(currency, currency == CurrencyTypeEnum.Soft ? _softPrice : _upgradePointsPrice);

    /// <summary>How long the level takes to arrive, in seconds.</summary>
    public int DeliveryTime { get => _deliveryTime; set => _deliveryTime = value; }

    public int RecommendedRestaurantLevel { get => _recommendedRestaurantLevel; set => _recommendedRestaurantLevel = value; }

    public int LevelIndex { get; set; }

    public IReadOnlyList<IMultiLevelConfig?> Targets => _parent?.Targets ?? [];

    public void SetName(LocalizedString name) => Name = name;

    /// <summary>Tells the level to which upgrade it belongs. Later calls change nothing.</summary>
    public void Initialize(EnhancementConfig parent, int index)
    {
        if (_parent != null)
            return;
        _parent = parent;
        LevelIndex = index;
    }

    public IEquipmentLevel? GetTargetLevel(IMultiLevelConfig target) => target.GetLevelConfig(LevelIndex);

    /// <summary>This level of the first target, whose picture stands for all targets.</summary>
    public IEquipmentLevel? GetFirstTargetLevel() => Targets is [{ } first, ..] ? GetTargetLevel(first) : null;

    /// <summary>The picture of what gets better.</summary>
    public async Task<Sprite?> LoadIconAsync() => GetFirstTargetLevel() is { } level ? await level.LoadIcon(IconSize.Large) : null;
}
