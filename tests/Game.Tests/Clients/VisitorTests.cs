using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Models;
using Game.Startup;
using SVCore;

namespace Game.Tests.Clients;

/// <summary>Who strolls through the restaurant behind the menu.</summary>
public sealed class VisitorTests : GameTest
{
    static DecorClient[] Visitors => [.. Scenes.Roots.SelectMany(static root => root.GetAllInChildren<DecorClient>())];

    /// <summary>Plays on in small steps until something is so.</summary>
    static void PlayUntil(Func<bool> isSo, Action? watch = null)
    {
        for (var i = 0; i < 6000 && !isSo(); i++)
        {
            GameLoop.Play(0.05, 0.05);
            watch?.Invoke();
        }
        Assert.True(isSo());
    }

    [Theory]
    [InlineData(1), InlineData(2)]
    public void They_look_around_think_of_something_now_and_then_and_leave(int seed)
    {
        Engine.Random.Seed(seed);
        GameProgram.StartWithoutLessons();
        var thoughts = new Dictionary<string, ClientThought>();
        var (seen, mostAtOnce) = (new HashSet<DecorClient>(), 0);
        PlayUntil(() => seen.Count(static visitor => visitor.IsDestroyed) >= 4, () =>
        {
            var now = Visitors;
            mostAtOnce = Math.Max(mostAtOnce, now.Length);
            seen.UnionWith(now);
            foreach (var visitor in now)
                if (visitor.CurrentThought != ClientThought.None)
                    thoughts[visitor.Id] = visitor.CurrentThought;
        });
        Assert.InRange(mostAtOnce, 2, 3);
        Assert.NotEmpty(thoughts);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_meets_his_twin()
    {
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => Visitors.Length > 0);
        var (looks, taken) = (CoreHub.ContextManager.Get<DatabasesContext>().ClientViewsDB, new HashSet<ClientViewConfig>());
        for (var i = 0; i < looks.Count / 2; i++)
        {
            var next = looks.GetRandom();
            Assert.True(taken.Add(next), $"{next.Id} comes twice.");
            next.ExpectAsync().Forget();
        }
    }

    [Fact]
    public void Who_has_left_leaves_memory_while_the_menu_stays_open()
    {
        const int enough = 6, lastOnes = 2;   // whom something may still remember
        GameProgram.StartWithoutLessons();
        var seen = new Dictionary<string, WeakReference>();
        PlayUntil(() => seen.Count - Visitors.Length >= enough, () =>
        {
            foreach (var visitor in Visitors)
                seen.TryAdd(visitor.Id, new(visitor));
        });
        GC.Collect();
        Assert.InRange(seen.Values.Count(static visitor => visitor.IsAlive) - Visitors.Length, 0, lastOnes);
    }

    [Fact]
    public void A_thought_that_is_tapped_pays_once_and_frees_the_visitor()
    {
        GameProgram.StartWithoutLessons();
        DecorClient? thinker = null;
        PlayUntil(() => thinker != null, () => thinker = Array.Find(Visitors, static visitor => visitor.CurrentThought != ClientThought.None));
        GameLoop.Play(0.5);
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var before = purse.GetBalance(CurrencyTypeEnum.Soft);
        var bubble = CoreHub.FloatingHintManager.Canvas!.SceneObject.GetAllInChildren<ThinkBubble>().First();
        bubble.ProcessClick();
        var paid = purse.GetBalance(CurrencyTypeEnum.Soft) - before;
        Assert.InRange(paid, 1, 10);
        Assert.Equal((true, ClientThought.None), (thinker!.IsFree, thinker.CurrentThought));
        GameLoop.Play(0.1);
        bubble.ProcessClick();
        Assert.Equal(before + paid, purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Empty(Errors);
    }
}
