using Engine;

namespace Game.Config;

/// <summary>An item that upgrades make better.</summary>
public abstract class MultiLevelItemConfig<TLevel> : BaseItemConfig, IMultiLevelConfig where TLevel : ItemConfigLevel
{
    [Authored] protected TLevel[] Levels = [];
    readonly LevelSwitch<BaseItemConfig> _activeLevel;

    protected MultiLevelItemConfig() => _activeLevel = new(this);

    public int LevelsCount => Levels.Length;

    public int ActiveLevel => _activeLevel.Level;

    public TLevel? CurrentLevelConfig => GetLevelConfig(ActiveLevel);

    IEquipmentLevel? IMultiLevelConfig.CurrentLevelConfig => CurrentLevelConfig;

    /// <inheritdoc cref="IMultiLevelConfig.GetLevelConfig"/>
    public TLevel? GetLevelConfig(int index) => LevelSwitch<BaseItemConfig>.Pick(Levels, index);

    IEquipmentLevel? IMultiLevelConfig.GetLevelConfig(int index) => GetLevelConfig(index);

    public void SetActiveLevel(int level) => _activeLevel.Set(level);

    public override IDisposable Subscribe(IObserver<BaseItemConfig> observer) => _activeLevel.Subscribe(observer);

    public override Task<Sprite?> LoadView(ItemViewKind kind) => CurrentLevelConfig?.LoadView(kind) ?? Task.FromResult<Sprite?>(null);

    internal override IEnumerable<ItemViewReference> AllViews => Array.ConvertAll(Levels, level => level.View);

    protected override void ClearRuntimeState()
    {
        _activeLevel.Reset();
        base.ClearRuntimeState();
    }
}
