using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>Taps on two guests who stand so close in line that the second hides a part of the first, and on her who shall help them.</summary>
public sealed class LineTapTests : StartedGameTest
{
    [Theory]
    [InlineData("the first", true), InlineData("both", true), InlineData("the second", false), InlineData("the administrator", true)]
    [InlineData("the administrator behind the second", true)]
    public void A_tap_is_for_the_first_in_line_wherever_he_is_touched_and_the_second_only_nods(string touched, bool isAsked)
    {
        StartLevel(1, 4);
        WaitForPlay();
        var (session, guests, asked) = (Window<GameSessionContext>(), new List<Client>(), new List<string>());
        session.Events.OnTableRequest.AddListener(request => { asked.Add(request.ClientId); });
        PlayUntil(AreTwoInLine, seconds: 0.1);
        if (touched == "the administrator behind the second")
            guests[1].View.OverridePosition(ServentaAgentView.Views[AgentType.Admin].Transform.Position + new Vector3(0, -0.5f, 0));
        GameLoop.Play(1);
        var (first, second, staff) = (AreaOf(guests[0].View), AreaOf(guests[1].View), AreaOf(ServentaAgentView.Views[AgentType.Admin]));
        var both = Rect.FromCorners(new(Math.Max(first.X, second.X), Math.Max(first.Y, second.Y)), new(Math.Min(first.XMax, second.XMax), Math.Min(first.YMax, second.YMax)));
        Assert.True(both is { Width: > 0, Height: > 0 } || touched == "the administrator behind the second");
        var place = touched switch
        {
            "both" => both.Center,
            "the first" => new(first.XMax - both.Width / 4, first.Center.Y),
            "the administrator" => new(staff.Center.X, staff.YMax - staff.Height / 8),
            "the administrator behind the second" => new(staff.Center.X, second.YMax - second.Height / 8),
            _ => new(second.X + both.Width / 4, second.Center.Y - second.Height / 4),
        };
        var onScreen = Camera.Main!.WorldToScreen(new(place, 0));
        Tap(new(onScreen.X, onScreen.Y), 2);
        Assert.Equal(isAsked ? [guests[0].Id] : [], asked);

        bool AreTwoInLine()
        {
            guests.Clear();
            session.Clients!.CopyClientsTo(guests);
            guests.RemoveAll(static guest => guest.CurrentWish is not TableRequestWishStep);
            return guests.Count == 2;
        }
    }

    [Fact]
    public void A_guest_on_his_way_to_the_desk_hears_a_tap_although_the_waiter_stands_in_front_of_him()
    {
        StartLevel(1, 4);
        WaitForPlay();
        var (session, guests) = (Window<GameSessionContext>(), new List<Client>());
        PlayUntil(IsSomebodyComing, seconds: 0.1);
        var waiter = ServentaAgentView.Views[AgentType.Waiter];
        waiter.SetPosition(waiter.Transform.Position + new Vector3(-3.2f, -0.8f, 0));   // to the middle of the room
        guests[0].View.Agent!.SetPosition(waiter.Transform.Position + new Vector3(0, 0.3f, 0));
        GameLoop.Tick(0.01);
        var (hidden, cover) = (AreaOf(guests[0].View), AreaOf(waiter));
        Assert.True(cover.Contains(hidden.Center));
        var onScreen = Camera.Main!.WorldToScreen(new(hidden.Center, 0));
        Tap(new(onScreen.X, onScreen.Y), 0.5);
        Assert.Equal(1, session.Session!.Reception.GuestsToAsk);

        bool IsSomebodyComing()
        {
            guests.Clear();
            session.Clients!.CopyClientsTo(guests);
            return guests is [{ CurrentWish: EnterReceptionWishStep }, ..];
        }
    }

    static Rect AreaOf(Component person) => person.GetAllInChildren<TappableFigure>().Single().Get<BoxCollider>()!.Bounds;
}
