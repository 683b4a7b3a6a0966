using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Tests;
using Game.Ui;
using Game.World;
using SVCore;

namespace DevTools.Tests;

/// <summary>Levels that are played from the first guest to the last, in the whole game.</summary>
public sealed class PlayedLevelTests : GameTest
{
    const double Step = 0.04;   // seconds

    readonly GameSessionContext _context;

    public PlayedLevelTests()
    {
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => StatesManager.IsSettled);
        _context = CoreHub.ContextManager.Get<GameSessionContext>();
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void The_first_levels_are_won_by_whoever_does_the_next_thing(int level) => Assert.True(Play(new(1, level)));

    /// <summary>Each restaurant with everything that it has.</summary>
    [Theory]
    [InlineData(1, 42), InlineData(2, 44), InlineData(3, 42), InlineData(4, 44), InlineData(5, 42), InlineData(6, 41)]
    public void Nobody_is_left_waiting_for_something_that_cannot_be_had(int restaurant, int level)
    {
        Play(new(restaurant, level));
        Assert.Equal(0, _context.EstimatedClients);
    }

    /// <summary>Whether the player wins.</summary>
    bool Play(LevelId level)
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(level with { Level = level.Level - 1 }, true);
        BuyUpgrades(CoreHub.ContextManager.Get<DatabasesContext>().RestaurantDB.GetRestaurant(level)!, level.Level);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(level));
        PlayUntil(static () => CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(() => _context.State == SessionState.Play);

        // Only guests who never go can keep the level from its end.
        _context.Session!.AddBonusTime(3600);
        bool? isWon = null;
        _context.Events.OnPreLevelCompleted.AddListener(end => { isWon = end.IsSuccess; });
        new SceneObject("Player").Add<AutoPlayer>();
        PlayUntil(() => isWon != null);
        Assert.Empty(Errors);
        return isWon!.Value;
    }

    static void BuyUpgrades(RestaurantConfig restaurant, int level)
    {
        foreach (var config in restaurant.EquipmentDB.OfType<IMultiLevelConfig>().Concat(restaurant.ItemsDB.OfType<IMultiLevelConfig>()))
            config.SetActiveLevel(Enumerable.Range(0, config.LevelsCount).LastOrDefault(i => config.GetLevelConfig(i)!.RestaurantLevelLock <= level));
    }

    static void PlayUntil(Func<bool> isSo)
    {
        for (var seconds = 0; !isSo(); seconds++)
        {
            Assert.True(seconds < 600, "It never happened.");
            GameLoop.Play(1, Step);
        }
    }
}
