using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Tests.Level;
using Game.World;

namespace Game.Tests.Clients;

/// <summary>Guests of a level come by themselves. Nobody serves them, so that each one is soon on his way out.</summary>
public sealed class SpawnerTests : LevelTest
{
    readonly List<string> _came = [];

    void Begin(SessionState state, ClientViewType look, params int[] arrivals) => Begin(state, [look], arrivals);

    void Begin(SessionState state, List<ClientViewType> looks, params int[] arrivals)
    {
        GuestPatience.ApplyTo(Formulas);
        Events.OnClientSpawned.AddListener(spawn => _came.Add($"{Math.Round(SVCore.CoreHub.TimeTools.ModelTime, 1)} {spawn.Client.SceneObject.Name}"));
        var level = new LevelJConfig { Duration = 600 };
        LevelJConfig.IWriteAccess plan = level;
        plan.Number = new LevelId(1, 1);
        plan.SequenceConfig = PlanFor(arrivals);
        var room = new SceneObject("Room").Add<RestaurantView>();
        room.ExitPoint = new SceneObject("Exit").Transform;
        room.ExitPoint.Position = new(5, 0, 0);
        Context.StartSession(SetupFor(level, new(), room) with
        {
            ClientTraits = TraitsOf(looks),
            ClientViews = Assets.Load<ClientViewsDB>("databases/guests"),
        });
        Session = Context.Session!;
        Play(2);   // until the figures are there
        Context.SetState(state);
    }

    static ClientSequenceJConfig PlanFor(params int[] arrivals) =>
        new([.. arrivals.Select(static at => new ClientSequenceJConfig.ClientSequenceElement("guest", new(at, at), false, 0, 0, 0, 0, 0, 0))]);

    static ClientTraitJDB TraitsOf(List<ClientViewType> looks)
    {
        var trait = new ClientTraitJConfig();
        ClientTraitJConfig.IWriteAccess write = trait;
        (write.Id, write.Views) = ("guest", looks);
        var traits = new ClientTraitJDB();
        ((ClientTraitJDB.IWriteAccess)traits).DB = [trait];
        return traits;
    }

    [Fact]
    public void Guests_come_when_they_should_and_behind_the_menu_only_who_is_there_from_the_start()
    {
        Begin(SessionState.Hold, ClientViewType.Man1, 0, 0, 5, 12);
        Play(20);
        Assert.Equal(["0 Client 1", "0 Client 2"], _came);
        Assert.Equal((2, 2), (Session.SpawnedClients, Session.ClientsLeftToSpawn));
        Assert.Equal([false, false, true, true], Session.Clients.Sequence.Nodes.Select(guest => Session.Clients.IsExpected(guest.Id)));
        Context.SetState(SessionState.Play);
        Play(20);
        Assert.Equal(["5 Client 3", "12.1 Client 4"], _came.Skip(2));
        Assert.Equal((4, 0), (Session.SpawnedClients, Session.ClientsLeftToSpawn));
    }

    [Fact]
    public void However_long_the_figures_take_nobody_else_comes_before_the_level_begins()
    {
        Begin(SessionState.Hold, ClientViewType.Man1, 1, 5);
        ((ClientSpawner)Session.Clients).FixedTick(2);   // as after the way from the menu to the level, on which nothing is stepped
        Assert.Empty(_came);
    }

    [Fact]
    public void The_first_guest_comes_when_he_can_be_seen()
    {
        Begin(SessionState.Play, ClientViewType.Man1, 50);
        Graphics.Overlay += BeginAnewBeforeThePlayersEyes;
        Graphics.DrawUnseen();
        Graphics.Overlay -= BeginAnewBeforeThePlayersEyes;
        Assert.Empty(_came);
        Play(0.1);
        Assert.Single(_came);

        void BeginAnewBeforeThePlayersEyes(DrawContext frame)
        {
            Session.Clients.Restart(PlanFor(1).ConstructDerandomized(TraitsOf([ClientViewType.Man1]), new(), new(1, 1), new()));
            Session.ForceSpawnClient();
        }
    }

    [Fact]
    public void While_time_stands_still_nobody_comes_or_wants_anything()
    {
        Begin(SessionState.Play, ClientViewType.Man1, 1, 5);
        Play(1.1);
        var guest = Session.Clients.FirstClient!;
        var freeze = Session.GameplayEffects.Request(FreezeKind.Freeze);
        Play(10);
        Assert.Single(_came);
        Assert.Equal((0, 1), (MathF.Round(guest.TimeScale.Value, 3), MathF.Round(guest.FreezeEffect.Value, 3)));
        freeze.Dispose();
        Play(5);
        Assert.Equal(2, _came.Count);
        Assert.True(guest.TimeScale.Value > 0.99f || !guest.IsAlive());
    }

    [Fact]
    public void Lessons_let_guests_come_one_by_one_or_when_they_say_so()
    {
        Features.Lock(this, GameFeature.GameSessionClientsDontBlockOtherSpawns, GameFeature.GameSessionFiniteTimers);
        var stay = new List<WishServiceSession>();
        Events.OnClientSpawned.AddListener(spawn => stay.Add(spawn.Client.CreateWishToken((StationBase)Session.Tables)));
        Begin(SessionState.Play, ClientViewType.Man1, 1, 2, 30);
        Play(1.1);
        var first = Session.Clients.FirstClient!;
        Play(10);
        Assert.Single(_came);
        Assert.Equal(double.PositiveInfinity, first.Wishes.First(static wish => wish is TableRequestWishStep).Timeout.Total);
        Features.Lock(this, GameFeature.ClientsAutoSpawn);
        stay[0].Dispose();
        Play(10);
        Assert.Single(_came);
        Session.ForceSpawnClient();
        Assert.Equal(2, _came.Count);
    }

    [Fact]
    public void Who_is_sent_away_for_another_plan_does_not_count_as_a_guest_of_it()
    {
        Begin(SessionState.Play, ClientViewType.Man1, 0, 0, 30);
        Play(0.1);
        Session.Clients.Restart(Session.Clients.Sequence);
        Play(25);
        Assert.Equal((1, false), (Session.ClientsLeftToSpawn, Session.IsFinished));
    }

    [Fact]
    public void Invited_guests_come_before_all_others()
    {
        Begin(SessionState.Play, ClientViewType.Man1, 1, 50);
        Session.OperationController.OpenTransaction();   // so that the level does not end
        Play(10);
        Events.OnExtraClientRequest.Invoke(new(3));
        Assert.Equal(4, Session.ClientsLeftToSpawn);
        Play(10);
        Assert.Equal(["12 Client 2", "14 Client 3", "16 Client 4", "16 Client 5"], _came.Skip(1));
        Events.OnExtraClientRequest.Invoke(new(1));
        Assert.True(((ClientSpawner)Session.Clients).HasClients());
        Play(2.1);
        Assert.Equal("22 Client 6", _came[^1]);
    }

    [Theory]
    [InlineData(8, 0, 4)]    // the three, and the first of those who are still to come
    [InlineData(4, 60, 3)]   // a short level, whose guests have all gone
    public void Invited_guests_do_not_stand_in_line_with_their_doubles(int guests, int played, int expected)
    {
        List<ClientViewType> looks = [.. Enumerable.Range(0, guests).Select(static i => ClientViewType.Girl1 + i)];
        Begin(SessionState.Play, looks, [.. Enumerable.Range(50 - played, guests).Select(static at => Math.Max(at, 0))]);
        Session.OperationController.OpenTransaction();   // so that the level does not end
        Play(played);
        var figures = new List<FigureData?>();
        Events.OnClientSpawned.AddListener(spawn => figures.Add(spawn.Client.View.Animator!.Skeleton.Data));
        Events.OnExtraClientRequest.Invoke(new(3));
        Play(7);
        Assert.Equal((expected, expected), (figures.Count, figures.Distinct().Count()));
    }

    [Fact]
    public void Nobody_meets_his_double_even_when_more_guests_come_than_their_kind_has_looks()
    {
        Begin(SessionState.Play, ClientViewType.Girl1, 1, 2, 3);
        var looks = new List<string>();
        Events.OnClientSpawned.AddListener(spawn => looks.Add(spawn.Client.View.Figure!.Name));
        Play(3.1);
        Assert.Equal("Girl1", looks[0]);
        Assert.Equal(3, looks.Distinct().Count());
    }

    [Fact]
    public void A_look_is_kept_as_long_as_anybody_expects_it()
    {
        var looks = Assets.Load<ClientViewsDB>("databases/guests")!;
        var girl = looks.Get(ClientViewType.Girl1);
        var first = Expect();
        Assert.Same(first, Expect());
        Forget();
        Assert.Same(first, Expect());
        Forget();
        Forget();
        Assert.NotSame(first, Expect());

        ClientView Expect()
        {
            var view = girl.ExpectAsync();
            GameLoop.Play(0.1);
            return view.Result;
        }

        void Forget()
        {
            girl.Dismiss();
            looks.ForgetUnexpected();
            Assets.DropUnclaimed();
        }
    }

    [Fact]
    public void Another_plan_brings_its_own_guests()
    {
        Begin(SessionState.Play, ClientViewType.Man1, 50);
        Session.Clients.Restart(PlanFor(50).ConstructDerandomized(TraitsOf([ClientViewType.Girl1]), new(), new(1, 1), new()));
        Session.ForceSpawnClient();
        Play(0.5);
        Assert.Equal("Girl1", Session.Clients.FirstClient!.View.Figure!.Name);
    }

    [Fact]
    public void Somebody_else_comes_for_a_guest_whom_nobody_has_drawn()
    {
        Begin(SessionState.Play, (ClientViewType)999, 1);
        Play(1.1);
        Assert.Single(_came);
        Assert.Contains(Logged, static line => line.StartsWith("Level 1-1: guest 1 should look like 999"));
    }
}
