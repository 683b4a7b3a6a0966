using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Startup;
using Game.World;
using SVCore;

namespace DevTools.Gallery;

/// <summary>A level of the café without menus around it, for those who work on what happens in it. Everything can be tapped.</summary>
sealed class LevelPage : Behaviour
{
    GameSessionContext? _context;
    readonly List<RayHit> _hits = [];

    [DrawnAs("gallery/level")]
    static void Show()
    {
        GameProgram.Start();
        // Drawn frames take no time, and would be over before everything is read.
        var update = AppServicesHost.UpdateConfigAsync();
        while (!update.IsCompleted)
            GameLoop.Tick(0);
        new SceneObject("Level").Add<LevelPage>();
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.GameStarted && !CoreHub.States.IsBusy && !CoreHub.LoadingScreen.IsActive);
        foreach (var window in CoreHub.ContextManager.GetAllActivated())
            window.SceneObject.SetActive(false);
        foreach (var root in Scenes.Roots.Where(static root => root.Name == "showroom").ToArray())
            root.Destroy();
        CoreHub.ContextManager.Get<DatabasesContext>().Initialize();
        var context = CoreHub.ContextManager.Get<GameSessionContext>();
        context.Initialize();
        var level = AppServicesHost.GameConfig.Value!.GameProfile.LevelsJDB.DB.First(static level => level.Number == new Game.Models.LevelId(1, 3));
        var restaurant = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(1)!;
        var room = Assets.Template("worlds/cafe")!.Copy().Get<RestaurantView>()!;
        NavigationGraph.Current ??= Assets.Load<NavigationGraph>("worlds/cafe-ways");
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Transform.Position, camera.OrthographicSize) = (new(0, 0, -50), 4.42f);
        foreach (var placement in room.Placements)
        {
            var config = restaurant.EquipmentDB.Get(placement.Code)!;
            placement.SetLevel(config.RestaurantLevelLock <= level.Number.Level ? 0 : -1, out var isChanged);
            if (isChanged)
                placement.LoadViewAsync((IViewSource)config).Forget();
        }
        AddAgent("waiter", AgentType.Waiter, room);
        AddAgent("administrator", AgentType.Admin, room);
        context.StartSession(level, restaurant, room);
        context.SetState(SessionState.Play);
        _context = context;
    }

    static void AddAgent(string person, AgentType type, RestaurantView room)
    {
        var place = room.Transform.Find(type == AgentType.Waiter ? "WaiterStart" : "AdminStart")!.Position;
        var agent = Assets.Template("templates/people/" + person)!.Copy(room.Transform, active: false);
        agent.Transform.Position = place;
        agent.GetOrAdd<ServentaAgentView>().Type = type;
        agent.SetActive(true);
    }

    protected override void OnFixedUpdate() => _context?.FixedTick();

    protected override void OnUpdate()
    {
        _context?.Tick();
        if (!Input.WasPressed(PointerButton.Left) || Camera.Main is not { } camera)
            return;
        var point = camera.ScreenToWorld(new(Input.MousePosition, 0));
        Physics.At(new(point.X, point.Y), Physics.AllLayers, _hits);
        foreach (var hit in _hits)
            if (hit.Collider.Get<IRayBeginReceiver>()?.CastBegin(-1, point.X, point.Y) == true)
                return;
    }
}
