using System.Threading;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Models;
using Services.Content;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Background;

/// <summary>Fetches restaurants long before the player gets there, and newer ones for the next start.</summary>
public sealed class DependencyDaemonContext : BaseDataContext
{
    const int LevelsAhead = 30;
    const double QuietTime = 1;   // seconds after the last change

    RemoteDependenciesContext _remoteDependencies = null!;
    LevelsJDB _levels = null!;
    LevelId? _newLevel;
    double _changed;
    int _restaurant;   // the last one that was asked for

    public void PreloadDependencies(int restaurant) => _remoteDependencies.EnqueueDependenciesLoad(restaurant);

    protected override void OnActivate()
    {
        base.OnActivate();
        _remoteDependencies = GetContext<RemoteDependenciesContext>();
        GetContext<JSONDatabasesContext>().ObserveChanges(notifyCurrent: true).Subscribe(databases => _levels = databases.LevelsJDB).AddTo(OnDeactivateDisposables);
        var current = CoreHub.Models.Get<ProgressModel>().Current;
        _restaurant = _levels.AddLevels(current.Value, LevelsAhead).Restaurant;   // the start has fetched it
        RenewAsync(GetOnDeactivateCancellationToken()).Forget();
        current.Skip(1).Subscribe(level => (_newLevel, _changed) = (level, Time.UnscaledNow)).AddTo(OnDeactivateDisposables);
    }

    /// <summary>Nobody waits for it: the game has what it needs.</summary>
    static async Task RenewAsync(CancellationToken token)
    {
        try
        {
            await RemoteContent.RenewAsync(token);
        }
        catch (Exception error) when (!token.IsCancellationRequested)
        {
            Prod.LogWarning($"There are newer restaurants, which did not arrive: {error.Message}");
        }
    }

    protected override void OnUpdate()
    {
        if (_newLevel is not { } level || Time.UnscaledNow < _changed + QuietTime)
            return;
        _newLevel = null;
        var restaurant = _levels.AddLevels(level, LevelsAhead).Restaurant;
        if (restaurant == _restaurant)
            return;
        _restaurant = restaurant;
        PreloadDependencies(restaurant);
    }
}
