using Engine;
using Game.Config;
using Game.Events;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using Game.World;
using SVCore;

namespace DevTools.Gallery;

/// <summary>
/// What a lesson does to the game: it darkens all but one thing, and a hand points there. "light/level#Reception" lights only the
/// reception.
/// </summary>
static class LightPage
{
    const double Seconds = 3;

    [DrawnAs("light/menu")]
    static void ShowMenu(string names)
    {
        Drawables.Open("menu#1-6");
        PointAsync<MainMenuState>(names, "Enhancements", "Play", "Restaurants").Forget();
    }

    [DrawnAs("light/level")]
    static void ShowLevel(string names)
    {
        Drawables.Open("play#1-6");
        PointAsync<LevelState>(names, "Reception", "WaffleMachine", "Pause").Forget();
    }

    /// <summary>Shows all lines of a dialogue in the main menu: "speech#waffles-1".</summary>
    [DrawnAs("speech")]
    static void Speak(string dialog)
    {
        Drawables.Open("menu#1-6");
        SpeakAsync(dialog == "" ? "intro-2" : dialog).Forget();
    }

    /// <summary>Shows how somebody gives advice beside a window.</summary>
    [DrawnAs("advice")]
    static void Advise()
    {
        GameProgram.Start();
        AdviseAsync().Forget();
    }

    static async Task AdviseAsync()
    {
        await WaitForAsync<MainMenuState>();
        CoreHub.States.Open<PiggyBankState>();
        await Wait.Seconds(Seconds);
        using (CoreHub.ContextManager.Get<CharacterHintContext>().ShowHint(new(new("UI", "Window/LevelCompleted/cloud_message"))))
            await Wait.Seconds(Seconds);
    }

    /// <summary>Shows a film, and then the main menu: "film#CompleteTutorial".</summary>
    [DrawnAs("film")]
    static void Film(string type)
    {
        GameProgram.StartWithoutLessons();
        FilmAsync(Enum.TryParse<CutsceneTypeEnum>(type, out var film) ? film : CutsceneTypeEnum.Intro).Forget();
    }

    static async Task FilmAsync(CutsceneTypeEnum film)
    {
        await WaitForAsync<MainMenuState>();
        CoreHub.States.Open<CutsceneState>(new CutsceneStateData(film, static () => CoreHub.States.SwitchToMainMenu()));
    }

    static async Task SpeakAsync(string dialog)
    {
        await WaitForAsync<MainMenuState>();
        var dialogs = CoreHub.ContextManager.Get<DatabasesContext>().DialogsDB;
        for (var number = 1; dialogs.TryGetPhrase(new(dialog, number), out var phrase); number++)
        {
            CoreHub.ContextManager.Activate<UICharacterSpeechContext>()!.ShowShort(null, phrase, PhraseOptions.TapToContinueLabel, default);
            await Wait.UnscaledSeconds(Seconds);
        }
        CoreHub.ContextManager.Get<UICharacterSpeechContext>().Close();
    }

    static async Task WaitForAsync<TState>() where TState : BaseState
    {
        await Wait.Until(StatesManager.IsSettledIn<TState>);
        await Wait.Seconds(1);
    }

    static async Task PointAsync<TState>(string names, params string[] usual) where TState : BaseState
    {
        await WaitForAsync<TState>();
        foreach (var name in names == "" ? usual : names.Split('+'))
        {
            if (Scenes.Find(name) is not { } thing)
            {
                Log.Error($"There is no \"{name}\" to light.");
                continue;
            }
            using var light = Highlighter.Hold(thing);
            TutorialFinger.Instance?.SetTarget(thing.Transform);
            TutorialFinger.Instance?.SetWorkMode(TutorialFinger.AnimationModeEnum.Press, TutorialFinger.RenderModeEnum.Hand);
            await Wait.UnscaledSeconds(Seconds);
        }
        TutorialFinger.Instance?.SetTarget(null);
    }
}
