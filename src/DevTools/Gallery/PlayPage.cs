using Engine;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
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

    /// <summary>Begins a level right after the one before it, so that its new equipment is unpacked first: "unpack#1-5".</summary>
    [DrawnAs("unpack")]
    static void Unpack(string level)
    {
        UnpackAsync(Start(level)).Forget();

        static async Task UnpackAsync(LevelId level)
        {
            await Wait.Until(static () => StatesManager.IsSettled);
            FastForward.To(level with { Level = Math.Max(1, level.Level - 1) });
            await CoreHub.ContextManager.Get<RestaurantContext>().LoadWorldAsync(level.Restaurant, forceReload: true);
            FastForward.ToMenu(level);
            await Wait.Until(static () => StatesManager.IsSettled && CoreHub.States.Current is MainMenuState);
            CoreHub.States.SetStateData<LevelState>(new LevelState.StartData(level));
            CoreHub.States.Switch<LevelState>(addToStack: true);
        }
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
