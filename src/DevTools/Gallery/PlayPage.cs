using Engine;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using SVCore;

namespace DevTools.Gallery;

/// <summary>The game, straight in its first level, or in another one: "play#2-35".</summary>
sealed class PlayPage : Behaviour
{
    LevelId _level = LevelId.First;

    [DrawnAs("play")]
    static void Show(string level)
    {
        var id = Start(level);
        new SceneObject("Play").Add<PlayPage>()._level = id;
    }

    /// <summary>Starts a level that an <see cref="AutoPlayer"/> plays: "watch#1-3".</summary>
    [DrawnAs("watch")]
    internal static void Watch(string level)
    {
        Show(level);
        AutoPlayer.Begin();
    }

    /// <summary>Starts the game as a player does. You go through its windows, and an <see cref="AutoPlayer"/> plays the levels.</summary>
    [DrawnAs("helped")]
    static void Help()
    {
        GameProgram.Start();
        AutoPlayer.Begin();
    }

    /// <summary>Opens the main menu of a player who has come to that level: "menu#1-6".</summary>
    [DrawnAs("menu")]
    static void ShowMenu(string level)
    {
        OpenMenuAsync(Start(level)).Forget();

        static async Task OpenMenuAsync(LevelId level)
        {
            await Wait.Until(static () => StatesManager.IsSettled);
            FastForward.ToMenu(level);
        }
    }

    static LevelId Start(string level)
    {
        var id = LevelId.TryParse(level, out var asked) ? asked : LevelId.First;
        GameConfigPostProcess.Include(id);
        GameProgram.StartWithoutLessons();
        return id;
    }

    protected override void OnStart() => BeginAsync().Forget();

    async Task BeginAsync()
    {
        await Wait.Until(static () => StatesManager.IsSettled);
        FastForward.BuyEquipment(_level);
        CoreHub.ContextManager.Get<TutorialContext>().Teach();
        FastForward.ToLevel(_level);
    }
}
