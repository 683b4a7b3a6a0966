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
    const double QuietTime = 1;   // seconds without a new level, after which the next restaurants are fetched

    [InjectMark] readonly RemoteDependenciesContext _remoteDependencies = null!;
    [InjectMark] readonly JSONDatabasesContext _databases = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    LevelsJDB _levels = null!;
    LevelId? _newLevel;
    double _newLevelSince;
    int _restaurant;   // everything up to this one was asked for

    public void PreloadDependencies(int restaurant) => _remoteDependencies.EnqueueDependenciesLoad(restaurant);

    protected override void OnActivate()
    {
        base.OnActivate();
        _databases.ObserveChanges(notifyCurrent: true)
            .Subscribe(databases => _levels = databases.LevelsJDB)
            .AddTo(OnDeactivateDisposables);
        var current = _progress.Current;
        _restaurant = _levels.AddLevels(current.Value, LevelsAhead).Restaurant;   // the start has fetched it
        RenewAsync(GetOnDeactivateCancellationToken()).Forget();
        current.Skip(1).Subscribe(OnLevelChanged).AddTo(OnDeactivateDisposables);
    }

    void OnLevelChanged(LevelId level)
    {
        _newLevel = level;
        _newLevelSince = Time.UnscaledNow;
    }

    /// <summary>Fetches newer versions of restaurants that the game has already. Nobody waits for them.</summary>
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
        if (_newLevel is not { } level || Time.UnscaledNow < _newLevelSince + QuietTime)
            return;
        _newLevel = null;
        var restaurant = _levels.AddLevels(level, LevelsAhead).Restaurant;
        if (restaurant == _restaurant)
            return;
        _restaurant = restaurant;
        PreloadDependencies(restaurant);
    }
}
