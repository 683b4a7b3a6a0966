using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Opens a restaurant to look at: visitors stroll through it, and nobody plays.</summary>
public sealed class RestaurantPreviewContext : BaseDataContext
{
    DecorClientsSpawner? _visitors;
    DecorClientsDirector? _director;

    static LevelsJDB Levels => CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;

    /// <summary>A restaurant that was finished is shown as it was in its last level.</summary>
    public async Task LoadRestaurantPreviewAsync(int restaurant)
    {
        var current = CoreHub.Models.Get<ProgressModel>().Current.Value;
        var number = current.Restaurant == restaurant ? current : new LevelId(restaurant, Levels.GetLevelsInRestaurant(restaurant));
        if (!Levels.TryGetByNumber(number, out var level))
        {
            Prod.LogError($"Unable to load level {number}!", this);
            return;
        }
        var (session, room) = (CoreHub.ContextManager.Get<GameSessionContext>(), CoreHub.ContextManager.Get<RestaurantContext>());
        SendVisitorsAway();
        session.StopSession();
        await room.LoadWorldAsync(restaurant);
        await room.RefreshPlacementsAsync(Equipment.PlacementState.Unlocked, waitForIntro: false);
        if (room.Config is not { } config || room.View is not { } view)
            return;
        session.Initialize();
        session.StartSession(level, config, view);
        session.SetState(SessionState.Hold);
        if (CoreHub.States.Current is RestaurantsPreviewState)
            InviteVisitors(view);
    }

    void InviteVisitors(RestaurantView room)
    {
        (_visitors, _director) = (new(CoreHub.ContextManager.Get<DatabasesContext>().ClientViewsDB, room), new());
        _visitors.PrepareNextAsync().Forget();
        _director.Start(_visitors, room);
    }

    /// <summary>The main menu invites its own.</summary>
    public void SendVisitorsAway()
    {
        _director?.Stop();
        _visitors?.Dispose();
        (_visitors, _director) = (null, null);
    }

    protected override void OnUpdate() => _director?.Update();

    protected override void OnDestroy()
    {
        SendVisitorsAway();
        base.OnDestroy();
    }

    /// <summary>The numbers of those that have levels.</summary>
    public void GetAllRestaurantsNonAlloc(ICollection<int> restaurants)
    {
        restaurants.Clear();
        for (var restaurant = 1; restaurant <= Levels.GetLastRestaurant(); restaurant++)
            if (Levels.ContainsRestaurant(restaurant))
                restaurants.Add(restaurant);
    }
}
