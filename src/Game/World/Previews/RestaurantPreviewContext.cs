using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Opens a restaurant to look at: visitors stroll through it, and nobody plays.</summary>
public sealed class RestaurantPreviewContext : BaseDataContext
{
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly JSONDatabasesContext _tables = null!;
    [InjectMark] readonly ProgressModel _progress = null!;
    [InjectMark] readonly GameSessionContext _session = null!;
    [InjectMark] readonly RestaurantContext _room = null!;

    DecorClientsSpawner? _visitors;
    DecorClientsDirector? _director;
    int _departures;   // how often visitors were sent away

    LevelsJDB Levels => _tables.LevelsJDB;

    /// <summary>
    /// Opens a restaurant and invites visitors, unless they are sent away meanwhile. A restaurant that the player has finished is shown
    /// as it was in its last level.
    /// </summary>
    public async Task LoadRestaurantPreviewAsync(int restaurant)
    {
        var current = _progress.Current.Value;
        var number = current.Restaurant == restaurant ? current : new LevelId(restaurant, Levels.GetLevelsInRestaurant(restaurant));
        if (!Levels.TryGetByNumber(number, out var level))
        {
            Prod.LogError($"Unable to load level {number}!", this);
            return;
        }
        SendVisitorsAway();
        var departures = _departures;
        _session.StopSession();
        await _room.LoadWorldAsync(restaurant);
        await _room.RefreshPlacementsAsync(Equipment.PlacementState.Unlocked, waitForIntro: false);
        if (_room.Config is not { } config || _room.View is not { } view)
            return;
        _session.Initialize();
        _session.StartSession(level, config, view);
        _session.SetState(SessionState.Hold);
        if (_departures == departures)
            InviteVisitors(view);
    }

    void InviteVisitors(RestaurantView room)
    {
        _visitors = new(_databases.ClientViewsDB, room);
        _visitors.PrepareNextAsync().Forget();
        _director = new();
        _director.Start(_visitors, room);
    }

    /// <summary>Removes the visitors. The main menu, to which the player goes on, invites its own.</summary>
    public void SendVisitorsAway()
    {
        _departures++;
        _director?.Stop();
        _director = null;
        _visitors?.Dispose();
        _visitors = null;
    }

    protected override void OnUpdate() => _director?.Update();

    protected override void OnDestroy()
    {
        SendVisitorsAway();
        base.OnDestroy();
    }

    /// <summary>Fills a list with the numbers of all restaurants that have levels.</summary>
    public void GetAllRestaurantsNonAlloc(ICollection<int> restaurants)
    {
        restaurants.Clear();
        for (var restaurant = 1; restaurant <= Levels.GetLastRestaurant(); restaurant++)
            if (Levels.ContainsRestaurant(restaurant))
                restaurants.Add(restaurant);
    }
}
