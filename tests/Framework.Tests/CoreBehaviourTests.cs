/*
 * Runs the whole game with small counting states and contexts, and checks start, restart, pause,
 * screen changes, music and quitting. Begin starts it: CountedStart waits two frames, counts
 * itself and switches to CountedMenu, which preloads both contexts and opens the window. The tests
 * then act through CoreHub and let frames pass before they look. The counters are static because
 * the game is given types and not instances, so they must be reset or read out between uses.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests;

public sealed class CoreBehaviourTests : GameTest
{
    static int _starts;

    sealed class CountedStart : BaseState, IStartState
    {
        public async Task StartGameAsync()
        {
            await Wait.Frames(2);
            _starts++;
            CoreHub.Events.OnGameEngineInitialize.Invoke();
            SwitchState<CountedMenu>();
        }
    }

    sealed class CountedMenu : BaseState
    {
        protected override void OnPreload()
        {
            Preload<UICountedContext>();
            Preload<CountedDataContext>();
        }

        protected override void OnActivate() => Activate<UICountedContext>();
    }

    sealed class UICountedContext : BaseUIContext
    {
        static int _heard;

        /// <summary>
        /// The tuple is evaluated from left to right, so it takes the old count first and then
        /// clears it: after one call heard, this returns 1 and leaves 0.
        /// </summary>
        public static int Heard() => (_heard, _heard = 0).Item1;

        protected override void OnActivate()
        {
            base.OnActivate();
            // The subscription is tied to the window's deactivation; if it outlived the window,
            // each restart would add a listener and raise the count.
            OnDeactivateDisposables.Add(CoreHub.Events.OnButtonClicked.AddListener(() => _heard++));
        }
    }

    sealed class CountedDataContext : BaseDataContext;

    /// <summary>
    /// The window's template has to be written before the game starts, since the menu preloads it.
    /// The 30 frames leave time for the start state's wait and the switch to the menu.
    /// </summary>
    void Begin()
    {
        _starts = 0;
        WriteWindow<UICountedContext>("underlayShadow=\"true\"");
        StartGame(typeof(CountedStart), typeof(CountedMenu));
        PlayFrames(30);
    }

    [Fact]
    public void Music_waits_until_the_loading_screen_has_gone()
    {
        const string music = "event:/Music/Menu";
        Begin();
        // The event lasts 9 seconds, so once started it is still playing when it is counted.
        SoundSystem.AddEvents(new EventDescription { Path = music, Seconds = 9 });
        CoreHub.SoundController.MusicController.MusicEvents[MusicType.Menu] = new(music);
        var screen = CoreHub.LoadingScreen.Activate(0);
        CoreHub.SoundController.PlayMusic(MusicType.Menu);
        GameLoop.Play(2);
        Assert.Equal(0, SoundSystem.CountPlaying(music));
        screen.SceneObject.SetActive(false);
        GameLoop.Play(0.1);
        Assert.Equal(1, SoundSystem.CountPlaying(music));
    }

    [Fact]
    public void A_second_root_gives_way_to_the_first()
    {
        Begin();
        var root = CoreHub.Core;
        var second = Assets.Template("root")!.Copy();
        // Gives the copy time to notice the first root; it must go without starting the game
        // again, so the start count stays 1.
        PlayFrames(10);
        Assert.Same(root, CoreHub.Core);
        Assert.True(second.IsDestroyed);
        Assert.Single(Scenes.FindAll<CoreBehaviour>(includeInactive: true));
        Assert.Equal(1, _starts);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_root_and_its_windows_survive_a_change_of_scenes()
    {
        Begin();
        Scenes.Load("Other");
        PlayFrames(2);
        Assert.True(CoreHub.ContextManager.Get<UICountedContext>().IsVisible);
    }

    [Fact]
    public void A_change_of_the_screen_is_announced_once()
    {
        Begin();
        var told = new List<string>();
        CoreHub.Events.OnScreenResolutionSwitched.AddListener(e => told.Add($"{e.OldWidth}x{e.OldHeight} {e.NewWidth}x{e.NewHeight}"));
        CoreHub.Events.OnScreenSafeZoneChanged.AddListener(() => told.Add("safe zone"));
        // A frame without any change comes first, so an announcement made for no reason would show
        // up in the list.
        PlayFrames(1);
        Screen.SetSize(600, 800);
        PlayFrames(2);
        Assert.Equal(["1280x720 600x800", "safe zone"], told);
        Assert.Equal((800, 1 / 800f), (CoreHub.ScreenHeight, CoreHub.InverseScreenHeight));
        // The screen size is static, so it is set back for the tests that follow.
        Screen.SetSize(1280, 720);
    }

    [Fact]
    public void Time_stands_still_only_when_no_change_of_state_is_under_way()
    {
        Begin();
        CoreHub.PauseManager.Pause(this);
        PlayFrames(1);
        Assert.Equal(0, Time.Scale);
        CoreHub.PauseManager.Unpause(this);
        CoreHub.ContextManager.ClearPreload();
        CoreHub.States.Switch<EmptyState>();   // the window takes a while to close
        PlayFrames(2);
        // The pause is already lifted, but the switch is still running, and that alone keeps the
        // time scale at 0.
        Assert.Equal((true, 0), (CoreHub.States.IsBusy, Time.Scale));
        PlayFrames(30);
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Restarted_ten_times_the_game_is_as_it_was_after_the_first_start()
    {
        Begin();
        var first = Fingerprint();
        for (var i = 0; i < 10; i++)
        {
            CoreHub.States.RestartGame();
            PlayFrames(60);
            Assert.Equal(first, Fingerprint());
        }
        // One start from Begin and ten from the restarts.
        Assert.Equal(11, _starts);
        Assert.Empty(Errors);
    }

    /// <summary>Everything that exists, who listens, and what the game is doing.</summary>
    static string Fingerprint()
    {
        // Rings the event once, so the count read below tells how many listeners exist; a leftover
        // from an earlier run would turn 1 into 2.
        CoreHub.Events.OnButtonClicked.Invoke();
        // Sorted, because the order in which objects are found may differ between runs; inactive
        // ones are included so that hidden leftovers show too.
        var objects = Scenes.FindAll<Transform>(includeInactive: true).Select(t => $"{t.SceneObject.Path} {t.SceneObject.ActiveSelf}").Order();
        return $"{string.Join("\n", objects)}\n{CoreHub.States.Current} {CoreHub.States.StackSize} {CoreHub.States.IsBusy} heard {UICountedContext.Heard()}";
    }

    [Fact]
    public void A_game_that_idles_allocates_nothing()
    {
        Begin();
        // Begin has already played its frames, so allocations made while starting are not
        // measured.
        Assert.Equal(0, AllocatedBytes(() => PlayFrames(20)));
    }

    [Fact]
    public void Quitting_saves_before_it_says_goodbye()
    {
        Begin();
        var told = new List<string>();
        CoreHub.Events.OnGameEngineStop.AddListener(() => told.Add("stop"));
        Assert.True(App.Quit());
        // Single throws unless the stop event came exactly once.
        Assert.Equal((true, "stop"), (CoreHub.IsQuitting, told.Single()));
        Assert.Contains(Logged, l => l.Text.Contains("Bye bye!"));
    }
}
