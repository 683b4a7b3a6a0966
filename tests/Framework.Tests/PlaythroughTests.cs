/*
 * Plays a small game through the state, window, scheduler, pause and shutter services of CoreHub
 * and compares it as short stories. States derived from Place take some frames to build and note
 * when they are built and gone; those derived from Dialog only lay a window over what is there.
 * After each switch AfterAWhile plays frames, asserts that all is at rest, and returns the notes,
 * the current state and the activated windows as one string.
 */
using System.Collections;
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests;

/// <summary>A game in small: a menu in which offers come up by themselves, a level with a break, a result, and the ways between them.</summary>
public sealed class PlaythroughTests : GameTest
{
    /// <summary>
    /// Static because the nested states and windows write here without holding a reference to the
    /// test; the test empties it before it begins.
    /// </summary>
    static readonly List<string> _told = [];

    sealed class DayStart : BaseState, IStartState
    {
        public Task StartGameAsync()
        {
            SwitchToMainMenu(addToStack: true);
            return Task.CompletedTask;
        }
    }

    /// <summary>Builds something that takes a while and is taken down again.</summary>
    abstract class Place : BaseRestorableState
    {
        protected override void CreateDefaultData() => SetData(new RestorableStateData());

        protected override IEnumerator RestoreData()
        {
            yield return Wait.Frames(5);
            _told.Add($"{Name} built");
            yield return base.RestoreData();
        }

        protected override void CleanUpData()
        {
            _told.Add($"{Name} gone");
            base.CleanUpData();
        }
    }

    sealed class DayMenu : Place
    {
        protected override void OnPreload() => Preload<UIMenuBoardContext>();

        protected override void OnEnableState() => Activate<UIMenuBoardContext>();
    }

    sealed class DayLevel : Place
    {
        /// <summary>
        /// These flags let the score stay on screen while a dialog state is on top, which the
        /// stories below show as UIScore next to the dialog's window.
        /// </summary>
        protected override void OnPreload() => Preload<UIScoreContext>(ContextFlags.KeepAlive | ContextFlags.KeepVisible);

        protected override void OnEnableState() => Activate<UIScoreContext>();

        protected override void CleanUpData()
        {
            // Without its flags nothing holds the score any longer, and RefreshLoaded can let it
            // go; in reverse order the refresh would still find it marked to be kept.
            RemoveFlags<UIScoreContext>();
            CoreHub.ContextManager.RefreshLoaded();
            base.CleanUpData();
        }
    }

    /// <summary>Shows one window over what was there before.</summary>
    abstract class Dialog<T> : BaseState where T : BaseUIContext
    {
        protected override void OnPreload() => Preload<T>();

        protected override void OnActivate() => Activate<T>();

        protected override void OnDeactivate() => Deactivate<T>();
    }

    sealed class DayOffer : Dialog<UIDayOfferContext>;

    sealed class DayResult : Dialog<UIDayResultContext>;

    sealed class DayBreak : Dialog<UIDayBreakContext>
    {
        protected override void OnActivate()
        {
            base.OnActivate();
            // The state itself is the key of the pause, so OnDeactivate must pass the same object
            // to lift it.
            CoreHub.PauseManager.Pause(this);
        }

        protected override void OnDeactivate()
        {
            base.OnDeactivate();
            CoreHub.PauseManager.Unpause(this);
        }
    }

    sealed class UIMenuBoardContext : BaseUIContext
    {
        protected override void OnActivate()
        {
            base.OnActivate();
            // Queues two offers with orders 1 and 2. The board stays activated beneath an offer,
            // so coming back from one queues no more, while a menu built anew starts again with
            // two.
            for (var i = 1; i <= 2; i++)
                OnDeactivateDisposables.Add(CoreHub.GameScheduler.Schedule(Offer, i));
        }

        async Task Offer()
        {
            SwitchState<DayOffer>(addToStack: true);
            // Keeps the scheduler occupied until the menu is current again, so the second offer
            // cannot open over the first. The token ties the wait to the board's time on screen.
            await CoreHub.States.WaitForState<DayMenu>(GetOnDeactivateCancellationToken());
            _told.Add("offer seen");
        }
    }

    sealed class UIScoreContext : BaseUIContext;

    sealed class UIDayOfferContext : BaseUIContext;

    sealed class UIDayResultContext : BaseUIContext;

    sealed class UIDayBreakContext : BaseUIContext;

    protected override string AttributesOf(Type state) => state.Name switch
    {
        nameof(DayMenu) => "stateType=\"Menu\"",
        nameof(DayLevel) => "stateType=\"Level\"",
        _ => "",
    };

    static StatesManager States => CoreHub.States;

    [Fact]
    public void From_the_menu_through_a_level_and_back()
    {
        _told.Clear();
        WriteWindow<UIMenuBoardContext>();
        WriteWindow<UIScoreContext>();
        WriteWindow<UIDayOfferContext>();
        WriteWindow<UIDayResultContext>();
        WriteWindow<UIDayBreakContext>();
        StartGame(typeof(DayStart), typeof(DayMenu), typeof(DayOffer), typeof(DayLevel), typeof(DayResult), typeof(DayBreak));

        Assert.Equal("DayMenu built > DayOffer: UIDayOffer UIMenuBoard", AfterAWhile());
        States.GoBack();
        // Closing the first offer completes its job, and the second opens within the same stretch
        // of frames, so DayOffer is current again.
        Assert.Equal("offer seen > DayOffer: UIDayOffer UIMenuBoard", AfterAWhile());
        States.GoBack();
        Assert.Equal("offer seen > DayMenu: UIMenuBoard", AfterAWhile());

        States.Switch<DayLevel>(addToStack: true);
        Assert.Equal("DayMenu gone, DayLevel built > DayLevel: UIScore", AfterAWhile());
        States.Switch<DayBreak>(addToStack: true);
        Assert.Equal(" > DayBreak: UIDayBreak UIScore, time stands still", AfterAWhile());
        States.GoBack();
        Assert.Equal(" > DayLevel: UIScore", AfterAWhile());
        States.Switch<DayResult>(addToStack: true);
        Assert.Equal(" > DayResult: UIDayResult UIScore", AfterAWhile());

        // Once more, behind a cover.
        CoverTheNextSwitch();
        // Going back from the break left the level as it was; Restart before the switch is what
        // makes the story show it gone and built again.
        States.Get<DayLevel>().Restart();
        States.Switch<DayLevel>(addToStack: true);
        Assert.Equal("DayLevel gone, DayLevel built > DayLevel: UIScore", AfterAWhile());
        States.Switch<DayBreak>(addToStack: true);
        // The returned story is not used; the call lets the break settle and empties the notes
        // before the next step.
        AfterAWhile();
        CoverTheNextSwitch();
        States.SwitchToMainMenu(addToStack: true);
        Assert.Equal("DayLevel gone, DayMenu built > DayOffer: UIDayOffer UIMenuBoard", AfterAWhile());
        Assert.Empty(Errors);
    }

    static void CoverTheNextSwitch() =>
        States.Delayers.Add(static () => CoreHub.ShutterController.Get<FaderShutterNode>().Activate(instant: false, autoClose: true));

    /// <summary>What has happened, and what the player sees now that nothing moves any more.</summary>
    static string AfterAWhile()
    {
        PlayFrames(120);
        // A switch under way, locked input or a shutter not fully open fails here, so no story is
        // taken from a half-finished change.
        Assert.Equal((false, true, 0), (States.IsBusy, CoreHub.Input.InputEnabled, CoreHub.ShutterController.Phase));
        var windows = CoreHub.ContextManager.GetAllActivated().Select(static w => w.GetType().Name.Replace("Context", "")).Order();
        var story = $"{string.Join(", ", _told)} > {States.Current!.Name}: {string.Join(" ", windows)}{(Time.Scale == 0 ? ", time stands still" : "")}";
        _told.Clear();
        return story;
    }
}
