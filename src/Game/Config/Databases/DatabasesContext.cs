using System.Reactive.Disposables;
using Engine;
using Game.Clients;
using Game.Startup;
using SVCore;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>
/// The one place where the game finds its databases: those that were authored, and those that every new configuration
/// fills anew.
/// </summary>
public sealed class DatabasesContext : BaseDataContext
{
    [Authored] ClientViewsDB _clientViewsDB = null!;
    [Authored] CommonIconsDB _commonIconsDB = null!;
    [Authored] LevelConstraintsDB _levelConstraintsDB = null!;
    [Authored] LevelTargetsDB _levelTargetsDB = null!;
    [Authored] RestaurantDB _restaurantDB = null!;
    readonly FormulasEvaluator _formulasEvaluator = new();
    readonly CompositeDisposable _bindDisposables = [];

    public ClientViewsDB ClientViewsDB => _clientViewsDB;
    public CommonIconsDB CommonIconsDB => _commonIconsDB;
    public LevelConstraintsDB LevelConstraintsDB => _levelConstraintsDB;
    public LevelTargetsDB LevelTargetsDB => _levelTargetsDB;
    public RestaurantDB RestaurantDB => _restaurantDB;
    public FormulasEvaluator FormulasEvaluator => _formulasEvaluator;

    /// <summary>From now on every configuration reaches the databases, the present one at once.</summary>
    public void Initialize()
    {
        _bindDisposables.Clear();
        _bindDisposables.Add(AppServicesHost.GameConfig.Subscribe(config =>
        {
            if (config != null)
                Apply(config);
        }));
    }

    public CommonIconsDB.FloatingParticleData GetFloatingParticleData(FloatingParticleKind kind) => _commonIconsDB.GetFloatingParticleData(kind);

    public CommonIconsDB.FloatingParticleData GetBucksFloatingParticleData(bool isModified) =>
        GetFloatingParticleData(isModified ? FloatingParticleKind.DoubleBucks : FloatingParticleKind.Bucks);

    public string GetRewardString(int value, IconKind icon, bool colored) => _commonIconsDB.GetRewardString(value, icon, colored);

    public string GetRewardSymbol(IconKind icon) => _commonIconsDB.GetSymbol(icon);

    protected override void OnDestroy()
    {
        _bindDisposables.Dispose();
        base.OnDestroy();
    }

    void Apply(GameConfig config)
    {
        // One that cannot take the configuration keeps its former data; the others must not suffer.
        foreach (var apply in (Action<GameConfig>[])[_formulasEvaluator.ApplyGameConfig])
        {
            try
            {
                apply(config);
            }
            catch (Exception e)
            {
                Prod.LogException(e);
            }
        }
    }
}
