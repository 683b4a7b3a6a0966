using System.Linq;
using Engine;
using Game.Clients;
using Game.Equipment;
using Game.Level;
using Game.Tests.Level;
using Game.World;

namespace Game.Tests.Clients;

/// <summary>How guests move, with the figure that players see.</summary>
public sealed class GuestFigureTests : LevelTest
{
    readonly Client _guest;
    readonly Animator _animator;

    public GuestFigureTests()
    {
        StartLevel();
        var view = Assets.Template("templates/people/Man1")!.Copy().Get<ClientView>()!;
        _guest = view.SceneObject.Add<Client>();
        _guest.Initialize(view, "guest", [new TableIdleWishStep()], null, Session);
        _guest.CreateWishToken((StationBase)Session.Tables);   // so that he stays
        ((ClientSpawner)Session.Clients).Add(_guest);
        _animator = view.Animator!.Animator;
        Play(2);
    }

    /// <summary>A look that nobody has given a voice goes on without one.</summary>
    [Theory]
    [InlineData("Girl3", null, "Girl")]
    [InlineData("Vip1", null, "Girl")]
    [InlineData("OldMan2", null, "OldMan")]
    [InlineData("Man1", "Robot", null)]
    public void Guests_speak_with_the_voice_of_their_kind(string look, string? character, string? voice)
    {
        Assets.Template("templates/framework/sound")!.Copy();
        var guest = Assets.Template($"templates/people/{look}")!.Copy(null, active: false);
        var speaker = guest.GetInChildren<SkeletonVoiceInstance>(includeInactive: true)!;
        if (character != null)
            AuthoredField.Find(typeof(SkeletonVoiceInstance), "character")!.Set(speaker, character);
        guest.SetActive(true);
        var animator = speaker.Get<Animator>()!;
        animator.SetTrigger("OrderReceivedEvent");
        animator.Step(0.1f);
        string[] heard = [.. SoundSystem.EventPaths.Where(static path => path.StartsWith("event:/Voice/") && SoundSystem.CountPlaying(path) > 0)];
        Assert.Equal(voice == null ? [] : [$"event:/Voice/{voice}/Happy"], heard);
        Assert.Equal((true, true), (speaker.IsAlive(), animator.GetCurrentState(layer: 2).IsName("Cheer")));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(ClientMood.Sad, "Bored", "PayCross"), InlineData(ClientMood.Neutral, "Calm", "Pay")]
    public void Who_got_nothing_to_eat_pays_without_a_smile(ClientMood mood, string face, string gesture)
    {
        _animator.SceneObject.GetInParents<ClientAnimator>()!.Enabled = false;
        _animator.SetInteger("Mood", (int)mood);
        _animator.SetBool("HasTimer", true);
        _animator.SetInteger("Timer", (int)PatiencePhase.Green);
        _animator.SetTrigger("CheckoutEvent");
        _animator.Step(0.1f);
        Assert.Equal((true, true), (_animator.GetCurrentState(layer: 0).IsName(face), _animator.GetCurrentState(layer: 2).IsName(gesture)));
    }

    [Fact]
    public void Who_stands_up_is_seated_until_he_has_come_up()
    {
        var body = _guest.CreateViewToken((StationBase)Session.Tables);
        body.SetStateFlag(ClientStateFlags.SittingAtTable, true);
        Play(0.1);
        Assert.Equal((true, true), (_animator.GetBool("IsSitting"), _animator.GetBool("IsAtTable")));
        body.SetStateFlag(ClientStateFlags.SittingAtTable, false);
        Play(0.2);
        Assert.True(_animator.GetBool("IsSitting"));
        Play(0.2);
        Assert.Equal((false, false), (_animator.GetBool("IsSitting"), _animator.GetBool("IsAtTable")));
    }

    [Fact]
    public void Who_leaves_fades_on_his_last_steps()
    {
        var view = Assets.Template("templates/people/Man1")!.Copy().Get<ClientView>()!;
        var guest = view.SceneObject.Add<Client>();
        guest.Initialize(view, "leaving", [new LeaveWishStep()], null, Session);
        guest.CreateWishToken((StationBase)Session.Tables);   // so that he goes only where the test sends him
        ((ClientSpawner)Session.Clients).Add(guest);
        var figure = view.GetInChildren<FigureRenderer>()!;
        Play(2);
        view.Move(new(4, 0, 0), null);
        Play(0.5);
        Assert.Equal(1, figure.Color.A);
        Play(5);
        Assert.InRange(figure.Color.A, 0, 0.2f);
    }

    [Fact]
    public void Who_is_free_to_go_before_he_has_come_to_the_desk_does_not_fade_there()
    {
        var view = Assets.Template("templates/people/Man1")!.Copy().Get<ClientView>()!;
        var guest = view.SceneObject.Add<Client>();
        guest.Initialize(view, "friend", [new LeaveWishStep()], null, Session);   // nobody serves it yet
        var figure = view.GetInChildren<FigureRenderer>()!;
        Play(2);
        view.Move(new(0.5f, 0, 0), null);
        Play(0.3);
        Assert.Equal(1, figure.Color.A);
    }

    [Theory]
    [InlineData(0.04f, false)]
    [InlineData(0.5f, true)]
    public void Whose_time_hardly_goes_stands_still(float scale, bool moves)
    {
        _guest.SetTimeScale(scale);
        var before = _animator.GetCurrentState().NormalizedTime;
        Play(0.3);
        Assert.Equal(moves, _animator.GetCurrentState().NormalizedTime != before);
    }

    [Fact]
    public void He_looks_where_he_walks_keeps_that_when_he_stands_and_tells_that_he_has_come_only_later()
    {
        var arrivals = 0;
        _guest.View.Move(_guest.View.Transform.Position, () => arrivals++);
        Assert.Equal(0, arrivals);
        Play(0.2);
        Assert.Equal(1, arrivals);
        _guest.View.Move(new(3, 0, 0), () => arrivals++);
        Play(5);
        Assert.Equal((2, FacingSide.Right), (arrivals, _guest.View.LookDirection.Value));
        _guest.View.Move(new(1, 0, 0), () => arrivals += 100);
        Play(0.3);
        _guest.View.Move(new(0, 0, 0), () => arrivals++);
        Play(5);
        Assert.Equal((3, FacingSide.Left), (arrivals, _guest.View.LookDirection.Value));
    }
}
