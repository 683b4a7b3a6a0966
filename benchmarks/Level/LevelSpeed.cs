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
/// How much faster than real time a full level runs: twenty guests at once, the waiter and the administrator, eight machines, and somebody
/// who plays. Counts the steps of the level; what is seen of it has a measure of its own.
/// </summary>
static class LevelSpeed
{
    const int Guests = 20, Runs = 6;
    const double Frame = 0.1;   // seconds: nobody looks, so the steps of several frames come in one

    static readonly LevelId _level = new(6, 40);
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
        FillLevel();
        var best = 0.0;
        for (var run = 0; run < Runs; run++)   // in the first ones a lot is still being compiled
            best = Math.Max(best, Play());
        Console.WriteLine($"{best:0} times real time");
        App.Quit();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Takes the time of the fixed steps, in which all of a level happens.</summary>
    static FrameStep Measured(FrameStep step) => step.Id == typeof(FrameSteps.Fixed)
        ? step with { Children = [new(typeof(LevelSpeed), static () => _stepMilliseconds -= SaveCost.WorkedMilliseconds()), .. step.Children,
            new(typeof(LevelSpeed), static () => _stepMilliseconds += SaveCost.WorkedMilliseconds())] }
        : step with { Children = [.. step.Children.Select(Measured)] };

    static void FillLevel()
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        for (var restaurant = 1; restaurant <= _level.Restaurant; restaurant++)
            progress.SetRestaurantUnlocked(restaurant, true);
        progress.SetLevelCompleted(_level with { Level = _level.Level - 1 }, true);
        var level = (LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(_level)!;
        var guests = level.SequenceConfig.Data;
        level.SequenceConfig = new([.. Enumerable.Range(0, Guests).Select(i => guests[i % guests.Count] with { TimeToArrive = new(1, 5), GroupWithPrevious = false })]);
        level.ConstraintsConfig = new();
        level.Duration = 900;
    }

    /// <summary>From the first guest to the last.</summary>
    static double Play()
    {
        CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(_level));
        CoreHub.States.Switch<LevelState>(addToStack: true);
        PlayUntil(static () => CoreHub.States is { IsBusy: false, Current: LevelState } && CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(static () => Session.State == SessionState.Play);
        var (guests, most) = (new List<Client>(), 0);
        _stepMilliseconds = 0;
        while (CoreHub.States.Current is LevelState)
        {
            GameLoop.Tick(Frame);
            guests.Clear();
            Session.Clients?.CopyClientsTo(guests);
            most = Math.Max(most, guests.Count);
        }
        var seconds = CoreHub.TimeTools.ModelTime;
        Console.WriteLine($"{seconds:0} s with up to {most} guests took {_stepMilliseconds:0} ms");
        CoreHub.States.SwitchToMainMenu();
        PlayUntil(static () => CoreHub.States is { IsBusy: false, Current: MainMenuState });
        return seconds / _stepMilliseconds * 1000;
    }

    static void PlayUntil(Func<bool> isSo)
    {
        for (var seconds = 0.0; seconds < 60 && !isSo(); seconds += 1 / 60.0)
            GameLoop.Tick(1 / 60.0);
        if (!isSo())
            throw new InvalidOperationException($"The level does not go on; the game is in {CoreHub.States.Current}.");
    }
}
