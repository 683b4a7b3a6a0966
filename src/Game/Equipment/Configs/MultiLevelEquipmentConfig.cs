using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>Equipment that upgrades make better.</summary>
public abstract class MultiLevelEquipmentConfig<TLevel> : BaseEquipmentConfig, IMultiLevelConfig, IViewSource
    where TLevel : EquipmentConfigLevel
{
    [Authored] protected TLevel[] Levels = [];

    readonly LevelSwitch<BaseEquipmentConfig> _currentLevel;

    protected MultiLevelEquipmentConfig() => _currentLevel = new(this);

    public int LevelsCount => Levels.Length;

    public int ActiveLevel => _currentLevel.Level;

    public TLevel? CurrentLevelConfig => GetLevelConfig(ActiveLevel);

    public override int RestaurantLevelLock => Levels[0].RestaurantLevelLock;

    IEquipmentLevel? IMultiLevelConfig.CurrentLevelConfig => CurrentLevelConfig;

    /// <inheritdoc cref="IMultiLevelConfig.GetLevelConfig"/>
    public TLevel? GetLevelConfig(int index)
    {
        var level = LevelSwitch<BaseEquipmentConfig>.Pick(Levels, index);
        if (level != null)
            BindLevel(level);
        return level;
    }

    IEquipmentLevel? IMultiLevelConfig.GetLevelConfig(int index) => GetLevelConfig(index);

    public void SetActiveLevel(int level) => _currentLevel.Set(level);

    public override IDisposable Subscribe(IObserver<BaseEquipmentConfig> observer) => _currentLevel.Subscribe(observer);

    public Task<Sprite?> LoadIcon(IconSize size = IconSize.Small) =>
        CurrentLevelConfig?.LoadIcon(size) ?? Task.FromResult<Sprite?>(null);

    public Task<SceneObject?> LoadViewTemplateAsync() =>
        CurrentLevelConfig?.LoadViewTemplateAsync() ?? Task.FromResult<SceneObject?>(null);

    internal override IEnumerable<EquipmentConfigLevel> AllLevels => Levels;

    /// <summary>Runs whenever a level is looked up.</summary>
    protected virtual void BindLevel(TLevel level) { }

    protected override void ClearRuntimeState()
    {
        _currentLevel.Reset();
        base.ClearRuntimeState();
    }
}
