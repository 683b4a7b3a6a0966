using System.Linq;
using Engine;
using Game.Equipment;
using Game.Models;
using Game.Startup;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.World;

/// <summary>The game stands in its main menu, over the waffle café.</summary>
public sealed class OpenRestaurantTests : GameTest
{
    public OpenRestaurantTests()
    {
        GameProgram.StartWithoutLessons();
        PlayUntil(StatesManager.IsSettledIn<MainMenuState>);
    }

    static RestaurantContext Restaurant => CoreHub.ContextManager.Get<RestaurantContext>();

    static void PlayUntil(Func<bool> isSo)
    {
        for (var i = 0; i < 5000 && !isSo(); i++)
        {
            GameLoop.Tick(0.05);
            System.Threading.Thread.Yield();   // what is read in the background needs real time
        }
        Assert.True(isSo());
    }

    [Fact]
    public void Of_several_restaurants_that_are_asked_for_together_the_last_one_is_open_and_no_other()
    {
        CoreHub.ContextManager.Get<Game.Level.GameSessionContext>().StopSession();
        var loads = new[] { 2, 3, 1, 2 }.Select(number => Restaurant.LoadWorldAsync(number)).ToArray();
        PlayUntil(() => loads.All(load => load.IsCompleted));
        Assert.Equal(2, Restaurant.Number);
        Assert.Equal([Restaurant.View!], Scenes.Roots.SelectMany(root => root.GetAllInChildren<RestaurantView>(includeInactive: true)));
        Assert.All(Restaurant.View!.Placements, placement => Assert.Equal(placement.State == PlacementState.Unlocked, placement.IsViewInstantiated));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_in_another_restaurant_lets_nobody_see_how_its_room_is_built()
    {
        var covered = new List<float>();
        using var watching = Restaurant.ObserveLoading(RestaurantContext.LoadingStateEnum.BeforeLoad)
            .Subscribe(_ => covered.Add(CoreHub.ShutterController.Phase));
        CoreHub.States.Open<LevelState>(new LevelState.StartData(2, 1));
        PlayUntil(StatesManager.IsSettledIn<LevelState>);
        Assert.Equal([1], covered);
        Assert.Equal(2, Restaurant.Number);
        Assert.Equal(0, CoreHub.ShutterController.Phase);
    }

    [Theory]
    [InlineData(typeof(MainMenuState))]
    [InlineData(typeof(SettingsState))]
    [InlineData(typeof(ExtraLivesState))]
    public void The_blind_opens_for_whatever_comes_before_the_room_of_a_level_is_built(Type state)
    {
        CoverForLevelInSecondRestaurant();
        CoreHub.States.Switch(CoreHub.States.Get(state)!, addToStack: true);
        PlayUntil(() => StatesManager.IsSettled && CoreHub.States.Current!.GetType() == state);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Another_level_can_take_the_place_of_one_whose_room_is_not_built_yet()
    {
        CoverForLevelInSecondRestaurant();
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(3, 1));
        CoreHub.States.Get<LevelState>().Restart();
        PlayUntil(StatesManager.IsSettledIn<LevelState>);
        var played = CoreHub.ContextManager.Get<Game.Level.GameSessionContext>().LevelConfig!.Number;
        Assert.Equal((3, new LevelId(3, 1)), (Restaurant.Number, played));
        Assert.Empty(Errors);
    }

    static void CoverForLevelInSecondRestaurant()
    {
        CoreHub.States.Open<LevelState>(new LevelState.StartData(2, 1));
        PlayUntil(static () => CoreHub.ShutterController.Phase > 0.3f);
    }

    [Fact]
    public void What_gets_better_together_is_announced_once_and_the_staff_waits_for_it()
    {
        var (events, told) = (StartState.Running!.Events, new List<string>());
        events.OnEquipmentUpgradeBegin.AddListener(() => told.Add("begin"));
        events.OnEquipmentUpgradeExplosion.AddListener(() => told.Add("burst"));
        events.OnEquipmentUpgradeComplete.AddListener(() => told.Add("end"));
        BaseViewPlacement[] better = [Restaurant.View!.GetPlacement(EquipmentType.ReceptionIn)!, Restaurant.View.GetPlacement(EquipmentType.TableDouble1)!];
        foreach (var placement in better)
            ((Game.Config.IMultiLevelConfig)Restaurant.Config!.EquipmentDB.Get(placement.Code)!).SetActiveLevel(1);

        Restaurant.RefreshPlacementsAsync(PlacementState.All, waitForIntro: false).Forget();
        PlayUntil(() => Restaurant.WaitForEquipmentUpgradeAsync().IsCompleted);

        Assert.Equal(["begin", "burst", "burst", "end"], told);
        Assert.All(better, placement => Assert.Equal(1, placement.CurrentLevel));
        Assert.Empty(Errors);
    }

    /// <summary>The coffee machine comes with the third level.</summary>
    [Fact]
    public void Equipment_that_becomes_available_is_presented_like_an_upgrade()
    {
        var (events, told) = (StartState.Running!.Events, new List<string>());
        events.OnEquipmentUpgradeBegin.AddListener(() => told.Add("begin"));
        events.OnEquipmentUpgradeExplosion.AddListener(() => told.Add("burst"));
        events.OnEquipmentUpgradeComplete.AddListener(() => told.Add("end"));
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 2), true);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 3));
        PlayUntil(static () => CoreHub.States.IsCurrentAndIdle<LevelState>());
        PlayUntil(static () => Game.Level.GameSessionContext.Running is { State: Game.Level.SessionState.Play });
        Assert.Equal(["begin", "burst", "burst", "end"], told);   // and with it a table
        Assert.Empty(Errors);
    }

    [Fact]
    public void Each_machine_shows_its_hint_whoever_had_one_before()
    {
        var load = Restaurant.LoadWorldAsync(2);
        PlayUntil(() => load.IsCompleted);
        var machines = Restaurant.View!.GetPlacements<ProductionMachineViewPlacement>().Where(static machine => machine.IsViewInstantiated).Take(2).ToArray();
        ShowHints(machines);
        GameLoop.Play(5);
        ShowHints([machines[1], machines[0]]);
        machines[0].HideHint();
        Assert.Equal(1, Shown());

        void ShowHints(ProductionMachineViewPlacement[] wanted)
        {
            foreach (var machine in wanted)
                machine.ShowHint();
            Assert.Equal(2, Shown());
        }

        static int Shown() => CoreHub.Core.GetAllInChildren<UIFloatingHint>().Count(static hint => !hint.IsReleased);
    }

    [Fact]
    public void A_window_that_changes_its_shape_never_sees_beyond_the_room()
    {
        var camera = Restaurant.View!.ZCamera!;
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(1024, 768), (2560, 1080), (600, 900), (1280, 720)])
        {
            Screen.SetSize(width, height);
            for (var frame = 0; frame < 60; frame++)
            {
                GameLoop.Tick(0.02);
                var (view, room) = (camera.Camera.View, camera.OuterBounds);
                Assert.True(view.X >= room.Min.X - 0.01f && view.XMax <= room.Max.X + 0.01f && view.Y >= room.Min.Y - 0.01f && view.YMax <= room.Max.Y + 0.01f);
            }
        }
    }

    sealed class Counter : IParticleTarget
    {
        public readonly List<long> Shown = [];

        public bool IsCaptured { get; private set; }

        public Transform? Transform => null;

        public void Capture() => IsCaptured = true;

        public void Release() => IsCaptured = false;

        public void SetValue(long value) => Shown.Add(value);

        public void SetValueInstant(long value) => Shown.Add(value);

        public void HandleFirstParticle() { }
    }

    [Fact]
    public void A_counter_counts_what_lands_and_the_next_flight_uses_the_same_particles()
    {
        var bursts = CoreHub.ContextManager.Get<BurstParticlesController>();
        var counter = new Counter();
        ParticleTargetController.RegisterTarget(new(CurrencyTypeEnum.Candies, counter));
        var systems = Systems();
        for (var flight = 0; flight < 12; flight++)
        {
            counter.Shown.Clear();
            var launch = bursts.LaunchBurstFromScreenPositionAsync(new ParticleLaunchData(CurrencyTypeEnum.Candies, 100, 130), default);
            Assert.True(counter.IsCaptured);
            PlayUntil(() => launch.IsCompleted);

            Assert.False(counter.IsCaptured);
            Assert.Equal((100, 130), (counter.Shown[0], counter.Shown[^1]));
            Assert.Equal(counter.Shown.Order(), counter.Shown);
            Assert.False(bursts.IsCurrencyCaptured(CurrencyTypeEnum.Soft, out _));
            GameLoop.Play(2);
        }
        Assert.Equal(systems, Systems());
        Assert.Empty(Errors);

        static int Systems() => CoreHub.Core.GetAllInChildren<BurstParticles>(includeInactive: true).Count();
    }
}
