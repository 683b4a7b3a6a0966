using System.Reactive.Linq;
using System.Threading;
using Engine;
using Game.Config;
using Game.Models;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Startup;

/// <summary>Fetches restaurants long before the player gets there.</summary>
public sealed class DependencyDaemonContext : BaseDataContext
{
    const int LevelsAhead = 30;
    const double QuietTime = 1;   // seconds after the last change

    RemoteDependenciesContext _remoteDependencies = null!;
    LevelsJDB _levels = null!;

    public void PreloadDependencies(int restaurant) => _remoteDependencies.EnqueueDependenciesLoad(restaurant);

    protected override void OnActivate()
    {
        base.OnActivate();
        _remoteDependencies = GetContext<RemoteDependenciesContext>();
        GetContext<JSONDatabasesContext>().ObserveChanges(notifyCurrent: true).Subscribe(databases => _levels = databases.LevelsJDB).AddTo(OnDeactivateDisposables);
        // The start has fetched what the present level needs.
        CoreHub.Models.Get<ProgressModel>().Current.Select(static level => Observable.FromAsync(token => RestAsync(level, token))).Switch()
            .Select(level => _levels.AddLevels(level, LevelsAhead).Restaurant).DistinctUntilChanged().Skip(1).Subscribe(PreloadDependencies).AddTo(OnDeactivateDisposables);
    }

    static async Task<LevelId> RestAsync(LevelId level, CancellationToken token)
    {
        await Wait.UnscaledSeconds(QuietTime, token);
        return level;
    }
}
