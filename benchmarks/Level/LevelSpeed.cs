using System.IO;
using System.Linq;
using Benchmarks.Services;
using DevTools;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Benchmarks.Level;

/// <summary>
/// How much faster than real time whole levels run without a window: the last one of each restaurant, with its own guests and somebody who
/// plays. Tells it for the steps of the level alone, and together with all that players would see.
/// </summary>
static class LevelSpeed
{
    const int Rounds = 4;   // in the first ones a lot is still being compiled, so only the last one counts
    const double Frame = 0.1;   // seconds: nobody looks, so the steps of several frames come in one

    static double _stepMilliseconds;

    static GameSessionContext Session => CoreHub.ContextManager.Get<GameSessionContext>();

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-benchmark-").FullName;
        GameLoop.Reset();
        DataFolders.Player = folder;
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => StatesManager.IsSettled);
        new SceneObject("Player").Add<AutoPlayer>();
        GameLoop.Steps = Measured(GameLoop.Steps);
        var levels = CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;
        var speeds = new List<(double Steps, double All)>();
        for (var round = 0; round < Rounds; round++)
        {
            speeds.Clear();
            for (var restaurant = 1; restaurant <= levels.GetLastRestaurant(); restaurant++)
                speeds.Add(Play(new(restaurant, levels.GetLevelsInRestaurant(restaurant))));
        }
        var steps = Middle(speeds.Select(static s => s.Steps));
        var all = Middle(speeds.Select(static s => s.All));
        Console.WriteLine($"median: {steps:0} times real time, {all:0} with all that is seen");
        App.Quit();
        Directory.Delete(folder, recursive: true);
    }

    static double Middle(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);

    /// <summary>Takes the time of the fixed steps, in which all of a level happens.</summary>
    static FrameStep Measured(FrameStep step)
    {
        if (step.Id != typeof(FrameSteps.Fixed))
            return step with { Children = [.. step.Children.Select(Measured)] };
        var begin = new FrameStep(typeof(LevelSpeed), static () => _stepMilliseconds -= SaveCost.WorkedMilliseconds());
        var end = new FrameStep(typeof(LevelSpeed), static () => _stepMilliseconds += SaveCost.WorkedMilliseconds());
        return step with { Children = [begin, .. step.Children, end] };
    }

    /// <summary>Plays a level from the first guest to the last, and tells how much faster than real time that went.</summary>
    static (double Steps, double All) Play(LevelId level)
    {
        FastForward.BuyEquipment(level);
        FastForward.ToLevel(level);
        PlayUntil(static () => CoreHub.States is { IsBusy: false, Current: LevelState }
            && CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(static () => Session.State == SessionState.Play);
        var (guests, most) = (new List<Client>(), 0);
        _stepMilliseconds = 0;
        var start = SaveCost.WorkedMilliseconds();
        while (CoreHub.States.Current is LevelState)
        {
            GameLoop.Tick(Frame);
            guests.Clear();
            Session.Clients?.CopyClientsTo(guests);
            most = Math.Max(most, guests.Count);
        }
        var milliseconds = SaveCost.WorkedMilliseconds() - start;
        var seconds = CoreHub.TimeTools.ModelTime;
        Console.WriteLine($"{level}: {seconds:0} s with up to {most} guests took {_stepMilliseconds:0} ms, "
            + $"{milliseconds:0} with all that is seen");
        CoreHub.States.SwitchToMainMenu();
        PlayUntil(static () => CoreHub.States is { IsBusy: false, Current: MainMenuState });
        return (seconds / _stepMilliseconds * 1000, seconds / milliseconds * 1000);
    }

    static void PlayUntil(Func<bool> isSo)
    {
        for (var seconds = 0.0; seconds < 60 && !isSo(); seconds += 1 / 60.0)
            GameLoop.Tick(1 / 60.0);
        if (!isSo())
            throw new InvalidOperationException($"The level does not go on; the game is in {CoreHub.States.Current}.");
    }
}
