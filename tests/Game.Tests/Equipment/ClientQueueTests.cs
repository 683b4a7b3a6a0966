using System.Linq;
using Game.Clients;
using Game.Equipment;
using Game.Tests.Level;

namespace Game.Tests.Equipment;

/// <summary>Guests are 0.3 units wide here.</summary>
public sealed class ClientQueueTests : LevelTest
{
    readonly StationClientQueue _line = new();

    QueuedClient Join(string id, ClientGroup? group = null)
    {
        var guest = AddGuest(id, group, new ReadyWishStep());
        var client = new QueuedClient(id, group, guest.CreateViewToken(Session.Targets), guest.CreateWishToken(Session.Targets));
        _line.Enqueue(client);
        return client;
    }

    void StartLine()
    {
        StartLevel();
        _line.WithScheduler(Session.Targets.Scheduler).WithPositions(static distance => new(new(distance, 0, 0), FacingSide.Left)).Start();
    }

    [Theory]
    [InlineData(3, false, new[] { 0f, 0.5f, 1 })]
    [InlineData(3, true, new[] { 0f, 0.35f, 0.7f })]
    [InlineData(4, false, new[] { 0f, 0.475f, 0.95f, 1.425f })]
    public void Guests_stand_closer_in_groups_and_in_long_lines(int count, bool areTogether, float[] places)
    {
        StartLine();
        string[] ids = [.. Enumerable.Range(0, count).Select(i => $"guest {i}")];
        foreach (var id in ids)
            Join(id, areTogether ? new("friends", ids) : new("", [id]));
        Play(4);
        Assert.Empty(_line.Approaching);
        for (var i = 0; i < count; i++)
            Assert.Equal(places[i], _line.Queue[i].ViewToken.Position.X, 0.001f);
    }

    [Fact]
    public void Friends_who_come_together_walk_one_behind_the_other_and_both_arrive()
    {
        StartLine();
        _line.WithPositions(static distance => new(new(distance + 3, 0, 0), FacingSide.Left));
        var friends = new ClientGroup("friends", ["first", "second"]);
        var (first, second) = (Join("first", friends), Join("second", friends));
        Play(1);
        Assert.Equal(2, _line.Approaching.Count);
        Assert.InRange(first.ViewToken.Position.X - second.ViewToken.Position.X, 0.14f, 0.3f);
        Play(4);
        Assert.Equal([first, second], _line.Queue);
    }

    [Fact]
    public void The_line_closes_up_and_serves_the_next_who_wants_something()
    {
        var heads = new List<string>();
        _line.OnHeadArrived(client => heads.Add(client.ClientId));
        StartLine();
        var (first, second, third) = (Join("first"), Join("second"), Join("third"));
        Play(3);
        Assert.Same(first, _line.Current.Value);

        first.WishToken!.CompleteAndRelease(new(WishStep.Outcome.Success));
        _line.RefreshCurrent();
        Assert.Same(second, _line.Current.Value);

        _line.Remove(first);
        first.ViewToken.Dispose();
        Play(2);
        Assert.Equal(0, second.ViewToken.Position.X, 0.001f);
        Assert.Equal(0.5f, third.ViewToken.Position.X, 0.001f);
        Assert.Equal(["first", "second"], heads.Distinct());
    }
}
