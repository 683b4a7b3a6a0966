using System.Linq;
using Game.Clients;
using Game.Level;
using Game.Ui;
using SVCore;
using Varnholt.Tools;

namespace Game.Tests.Level;

/// <summary>Chance decides who comes to a level, when, and what he wants.</summary>
public sealed class ChanceTests : StartedGameTest
{
    [Fact]
    public void A_seed_repeats_a_level_and_without_one_no_try_is_like_another()
    {
        var first = Watch(seed: 7);
        Assert.Equal(first, Watch(seed: 7));
        Assert.NotEqual(first, Watch(seed: null));
    }

    /// <summary>Lets a level run for a while, and tells who is there at each moment and what he wants.</summary>
    static List<string> Watch(int? seed)
    {
        if (seed is { } known)
        {
            Engine.Random.Seed(known);
            RandomTools.Seed(known);
        }
        StartLevel(4, 36);
        WaitForPlay();
        var session = Window<GameSessionContext>().Session!;
        var seen = new List<string>();
        for (var second = 0; second < 40; second++)
        {
            Engine.GameLoop.Play(1);
            foreach (var guest in session.Clients.Sequence.Nodes)
                if (session.TryGetClient(guest.Id, out var client))
                    seen.Add($"{second} {guest.Trait.ViewType} {client.CurrentWish?.DebugName}");
        }
        CoreHub.States.RestartGame();
        WaitFor<MainMenuState>();
        return seen;
    }
}
