/*
 * Checks how the ContextManager opens, closes, orders and destroys windows and shared data, and
 * how the game's states act on them. Begin writes the window templates and starts the game; the
 * tests then make requests, which are carried out in later frames or by Flush, and play frames to
 * get to a certain point of an animation. The test windows note their activations, deactivations,
 * shadow clicks and hotkeys in Told, whose joined text shows what happened and in which order. A
 * window that was preloaded outlives its closing, while one that was only activated is destroyed
 * when it is hidden.
 */
using System.Threading;
using Binding;
using Engine;
using SVCore;

namespace Framework.Tests.Contexts;

public sealed class ContextTests : GameTest
{
    const int Animation = 14;   // frames that a window needs to open or close

    /// <summary>
    /// Has nothing to load and opens no window, so the tests begin with an empty screen.
    /// </summary>
    sealed class PlainStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    sealed class WindowedMenu : BaseState
    {
        protected override void OnPreload()
        {
            // The order matters: when the state is entered, the windows are sorted by it, the
            // second one at 0 and the first at 1.
            Preload<UISecondContext>();
            Preload<UIFirstContext>();
        }
    }

    abstract class Window : BaseUIContext
    {
        public readonly List<string> Told = [];
        /// <summary>
        /// Lets two windows refer to each other, so that a search through binding targets could run
        /// in a circle.
        /// </summary>
        public IBindingTarget? Other;

        protected override void OnActivate()
        {
            Told.Add("+");
            base.OnActivate();
        }

        protected override void OnDeactivate()
        {
            Told.Add("-");
            base.OnDeactivate();
        }

        protected override void OnShadowClicked() => Told.Add("shadow");

        [GameHotkey(InputActionType.NavBack)]
        void GoBack() => Told.Add("back");
    }

    sealed class UIFirstContext : Window;

    sealed class UISecondContext : Window;

    /// <summary>
    /// Fails in opening, in closing and in its hide animation, without reaching the base class, so
    /// the manager gets no help from it in finishing a request.
    /// </summary>
    sealed class UIBrokenContext : Window
    {
        protected override void OnActivate() => throw new InvalidOperationException("broken");

        protected override void OnDeactivate() => throw new InvalidOperationException("broken");

        protected override void PlayHideAnimation(Action? callback) => throw new InvalidOperationException("broken");
    }

    /// <summary>
    /// Begin writes no template for this one.
    /// </summary>
    sealed class UIMissingContext : Window;

    /// <summary>
    /// Counts its activations, which needs no template and no frames.
    /// </summary>
    class DataContext : BaseDataContext
    {
        public int Activations, Deactivations;

        protected override void OnActivate() => Activations++;

        protected override void OnDeactivate()
        {
            base.OnDeactivate();
            Deactivations++;
        }
    }

    /// <summary>
    /// Exists to be found when its base type is asked for.
    /// </summary>
    sealed class SpecialDataContext : DataContext;

    protected override string AttributesOf(Type state) => state == typeof(WindowedMenu) ? "stateType=\"Menu\"" : "";

    static ContextManager Contexts => CoreHub.ContextManager;

    /// <summary>
    /// The templates must be there before the game starts. The attributes go to the first and
    /// second window only, not to the broken one.
    /// </summary>
    void Begin(string attributes = "")
    {
        WriteWindow<UIFirstContext>(attributes);
        WriteWindow<UISecondContext>(attributes);
        WriteWindow<UIBrokenContext>();
        StartGame(typeof(PlainStart), typeof(WindowedMenu));
    }

    [Fact]
    public void A_window_opens_and_closes_with_an_animation_and_is_gone_afterwards()
    {
        Begin();
        var states = new List<ContextActionState>();
        var window = Contexts.Activate<UIFirstContext>(onStateChanged: states.Add);
        // The request is only noted so far, so the window counts as active just for a caller who
        // wants requests included.
        Assert.False(window.IsActive());
        Assert.True(window.IsActive(considerFlagToActivation: true));

        // Two frames are enough to carry out the request and begin the animation; the input stays
        // off until that has ended.
        PlayFrames(2);
        Assert.True(window is { IsVisible: true, ShowAnimationInProgress: true, InputEnabled: false });
        PlayFrames(Animation);
        Assert.True(window is { ShowAnimationInProgress: false, InputEnabled: true, Animator.Enabled: false });
        Assert.Equal([ContextActionState.Started, ContextActionState.Processed, ContextActionState.Finished], states);

        states.Clear();
        Contexts.Deactivate<UIFirstContext>(onStateChanged: states.Add);
        PlayFrames(2 + Animation);
        Assert.Equal([ContextActionState.Started, ContextActionState.Processed, ContextActionState.Finished], states);
        Assert.Equal(["+", "-"], window.Told);
        // Nobody preloaded this window, so the end of its hide animation also destroys it and
        // takes it out of the manager.
        Assert.True(window.IsDestroyed);
        Assert.False(Contexts.Contains<UIFirstContext>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Requests_for_one_window_in_one_frame_make_one_and_the_last_counts()
    {
        Begin();
        var called = new List<int>();
        // The two requests become one: the flag of the first is kept, but only the callback of the
        // second is called.
        var window = Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation, () => called.Add(1));
        Contexts.Activate<UIFirstContext>(ContextActionFlags.None, () => called.Add(2));
        Contexts.Flush();
        Assert.True(window.IsVisible);
        Assert.False(window.AnimationsInProgress);   // the first request's flag still holds
        Assert.Equal([2], called);

        // Opening and closing within one frame leaves the closing, whose callback is still called.
        Contexts.Activate<UISecondContext>();
        Contexts.Deactivate<UISecondContext>(callback: () => called.Add(3));
        Contexts.Flush();
        Assert.False(Contexts.Get<UISecondContext>().IsVisible);
        Assert.Equal([2, 3], called);
    }

    [Fact]
    public void A_flush_calls_back_when_no_window_moves_any_more()
    {
        Begin();
        var called = 0;
        // With nothing open or waiting, the callback comes during the call itself.
        Contexts.Flush(() => called++);
        Assert.Equal(1, called);

        Contexts.Activate<UIFirstContext>();
        Contexts.Activate<UISecondContext>(ContextActionFlags.AfterAllAnimations);
        Contexts.Flush(() => called++);
        // After 7 frames the first window is still moving and holds back the second. After 15 the
        // second is activated but moving itself, so the flush goes on waiting; 14 more frames end
        // that too.
        PlayFrames(Animation / 2);
        Assert.Equal(1, called);
        Assert.False(Contexts.Get<UISecondContext>().IsActivated);
        PlayFrames(Animation / 2 + 1);
        Assert.Equal((1, true), (called, Contexts.Get<UISecondContext>().IsActivated));
        PlayFrames(Animation);
        Assert.Equal(2, called);
    }

    [Fact]
    public void A_window_that_is_closed_before_its_turn_has_come_never_opens()
    {
        Begin();
        Contexts.Activate<UIFirstContext>();
        var late = Contexts.Activate<UISecondContext>(ContextActionFlags.AfterAllAnimations);
        PlayFrames(3);
        // The second window still waits for the first one's animation. Its request is withdrawn,
        // so it gets neither an activation nor a deactivation.
        Contexts.Deactivate<UISecondContext>();
        PlayFrames(2 * Animation);
        Assert.Empty(late.Told);
        Assert.False(late.IsVisible);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("activationFlags=\"Force\"", true)]
    public void A_window_that_closes_can_be_called_back_if_it_allows_that(string attributes, bool comesBack)
    {
        Begin(attributes);
        // Preloading keeps the window alive after it is hidden, so its visibility can still be
        // asked for in the case where it does not come back.
        var window = Contexts.Preload<UIFirstContext>();
        Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(2);
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(3);
        Assert.True(window.HideAnimationInProgress);

        // Comes three frames into the hide animation. Without the Force flag the closing runs to
        // its end and the window stays hidden.
        Contexts.Activate<UIFirstContext>();
        PlayFrames(2 * Animation);
        Assert.Equal(comesBack, window.IsVisible);
    }

    [Fact]
    public void A_window_that_goes_when_it_is_hidden_can_be_called_back_too()
    {
        Begin("activationFlags=\"Force\"");
        var window = Contexts.Activate<UIFirstContext>();
        PlayFrames(Animation);
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(3);
        // This window is not preloaded and would be destroyed at the end of its closing; being
        // called back must cancel that as well. The second closing shows that it is only put off:
        // then the window does go.
        Contexts.Activate<UIFirstContext>();
        PlayFrames(2 * Animation);
        Assert.True(window is { IsDestroyed: false, IsVisible: true });
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(Animation);
        Assert.True(window.IsDestroyed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_hears_that_a_window_has_closed_can_open_it_again(bool isFlushed)
    {
        Begin();
        var window = Contexts.Activate<UIFirstContext>();
        PlayFrames(Animation);
        // The callback runs while the closing is being finished. The new request must save this
        // same window from destruction, whether it is carried out inside the callback or left for
        // a later frame.
        Contexts.Deactivate<UIFirstContext>(callback: () =>
        {
            Contexts.Activate<UIFirstContext>();
            if (isFlushed)
                Contexts.Flush();
        });
        PlayFrames(3 * Animation);
        Assert.True(window is { IsDestroyed: false, IsVisible: true });
    }

    [Fact]
    public void A_window_that_still_waits_for_its_pictures_hears_nobody_and_goes_unseen()
    {
        Begin("allowsInputOnShow=\"true\"");
        var window = Contexts.Activate<UIFirstContext>();
        Photographer.Take(0).Dispose();
        // The template allows input during the opening, but not as long as the window is unseen.
        // Closing it then takes one frame instead of a whole animation, as there is nothing to be
        // seen moving.
        Assert.True(window is { IsStillUnseen: true, InputEnabled: false });
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(1);
        Assert.False(window.IsVisible);
    }

    [Fact]
    public void Closing_a_window_that_still_opens_begins_at_once()
    {
        Begin();
        var hasOpened = false;
        var window = Contexts.Activate<UIFirstContext>(callback: () => hasOpened = true);
        PlayFrames(5);
        // After 5 frames the opening is not over. It is broken off and not played to its end, and
        // its callback is dropped.
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(2);
        Assert.True(window is { HideAnimationInProgress: true, ShowAnimationInProgress: false });
        PlayFrames(Animation);
        Assert.True(window.IsDestroyed);
        Assert.False(hasOpened);
    }

    [Fact]
    public void Switching_a_moving_window_off_from_outside_leaves_nothing_waiting()
    {
        Begin();
        var window = Contexts.Preload<UIFirstContext>();
        Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(2);
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(3);
        // Takes the object away in the middle of its hide animation. The manager must count that
        // as closed, or the flush below would wait for an animation that no longer runs. The
        // window was preloaded and can be opened again.
        window.SceneObject.SetActive(false);
        var called = 0;
        Contexts.Flush(() => called++);
        PlayFrames(2);
        Assert.Equal((1, false), (called, window.IsActivated));
        Contexts.Activate<UIFirstContext>();
        PlayFrames(2);
        Assert.True(window.IsVisible);
    }

    [Fact]
    public void A_window_that_was_switched_off_from_outside_can_be_closed_and_opened()
    {
        Begin();
        var window = Contexts.Activate<UIFirstContext>();
        PlayFrames(2 + Animation);
        // Here the window is at rest and the manager still takes it for open. The request to close
        // must end with its callback all the same, and a later one to open must give a living
        // window.
        window.SceneObject.SetActive(false);
        var closed = 0;
        Contexts.Deactivate<UIFirstContext>(callback: () => closed++);
        PlayFrames(2);
        Assert.Equal(1, closed);
        Assert.True(Contexts.Activate<UIFirstContext>() is { IsDestroyed: false });
        PlayFrames(2);
        Assert.True(Contexts.Get<UIFirstContext>().IsVisible);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_without_a_template_is_reported_and_not_there()
    {
        Begin();
        Assert.Null(Contexts.Activate<UIMissingContext>());
        Assert.Contains(Errors, e => e.Contains("windows/UIMissing"));
        // This template has the right name, also in a subfolder, but lacks the component. The
        // assets are told to forget what they know so that it can be found, and the failure is now
        // a different one.
        Write("windows/more/UIMissing", "<Rect/>");
        Assets.Forget();
        Assert.Null(Contexts.Activate<UIMissingContext>());
        Assert.Contains(Errors, e => e.Contains("Found prefab with name \"UIMissing\", but no component of type UIMissingContext found"));
    }

    [Fact]
    public void A_window_that_fails_while_it_opens_and_closes_does_not_hold_up_the_others()
    {
        Begin();
        var called = 0;
        // The broken window is asked for first, so its exception comes before the other one's
        // turn. The flush must call back even so, and neither the closing nor the later change of
        // state may wait for it for ever.
        var broken = Contexts.Activate<UIBrokenContext>();
        var window = Contexts.Activate<UIFirstContext>();
        Contexts.Flush(() => called++);
        PlayFrames(2 + Animation);
        Assert.Equal((1, true), (called, window.IsVisible));
        Contexts.Deactivate<UIBrokenContext>();
        PlayFrames(2 + Animation);
        Assert.True(broken.IsDestroyed);
        CoreHub.States.Switch<WindowedMenu>();
        PlayFrames(2 * Animation);
        Assert.False(CoreHub.States.IsBusy);
    }

    [Fact]
    public void Windows_can_hold_each_other()
    {
        Begin();
        var (first, second) = (Contexts.Preload<UIFirstContext>(), Contexts.Preload<UISecondContext>());
        (first.Other, second.Other) = (second, first);
        IBindingTarget target = first;
        // The names exist in neither window. As each holds the other, these lookups have to come
        // to an end instead of going round.
        Assert.Null(target.GetProperty("_nowhere"));
        Assert.Null(target.GetMethod("Nowhere"));
        Assert.False(target.Editor_HasProperty("_nowhere"));
        Assert.Empty(target.Editor_GetPropertiesFlatmap());

        second.SetParent(first);
        // Would make a circle of parents, so it is refused and the first window stays without one.
        // The earlier link still holds: opening the first also shows the second.
        first.SetParent(second);
        Assert.Null(first.Parent);
        Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(2);
        Assert.True(second.IsVisible);
    }

    /// <summary>While its windows close, the old state is still the current one.</summary>
    [Fact]
    public void The_player_can_turn_back_while_the_windows_still_close()
    {
        Begin();
        CoreHub.States.Switch<WindowedMenu>();
        Contexts.Activate<UIFirstContext>();
        PlayFrames(2 * Animation);
        Contexts.ClearPreload();
        CoreHub.States.Switch<EmptyState>();
        // Three frames leave the windows in the middle of closing. The state asked for next is
        // then both the one being left and still the current one, yet the request must count as a
        // real change, with its callback and an end to being busy.
        PlayFrames(3);
        var reached = false;
        CoreHub.States.Switch<WindowedMenu>(callback: _ => reached = true);
        PlayFrames(3 * Animation);
        Assert.IsType<WindowedMenu>(CoreHub.States.Current);
        Assert.Equal((true, false), (reached, CoreHub.States.IsBusy));
    }

    [Fact]
    public void A_new_state_hides_what_it_has_not_preloaded_and_orders_the_rest()
    {
        Begin();
        var window = Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(1);
        // The menu preloads the window that is already open, so it stays visible and only gets its
        // place in the menu's order.
        CoreHub.States.Switch<WindowedMenu>();
        PlayFrames(Animation);
        Assert.True(window.IsVisible);
        Assert.Equal((0, 1), (Contexts.Get<UISecondContext>().SortedPosition, Contexts.Get<UIFirstContext>().SortedPosition));

        Contexts.ClearPreload();
        // This state preloads nothing, so the window is hidden on the way in and, no longer being
        // preloaded, destroyed.
        CoreHub.States.Switch<PlainStart>();
        PlayFrames(Animation * 2);
        Assert.False(Contexts.Contains<UIFirstContext>());
        Assert.True(window.IsDestroyed);
    }

    [Fact]
    public void The_windows_of_a_menu_stay_as_they_are_while_a_dialog_lies_over_them()
    {
        Begin();
        CoreHub.States.Switch<WindowedMenu>(addToStack: true);
        var window = Contexts.Activate<UIFirstContext>();
        PlayFrames(Animation * 2);
        // The token would be cancelled if the window were closed and opened again in between,
        // which its visibility at the end would not show.
        var shown = window.GetOnDeactivateCancellationToken();
        CoreHub.States.Switch<EmptyState>(addToStack: true);
        PlayFrames(Animation * 2);
        CoreHub.States.GoBack();
        PlayFrames(Animation * 2);
        Assert.IsType<WindowedMenu>(CoreHub.States.Current);
        Assert.Equal(("+", true, false), (string.Concat(window.Told), window.IsVisible, shown.IsCancellationRequested));
    }

    [Fact]
    public void A_window_that_somebody_destroyed_can_be_shown_again()
    {
        Begin();
        // The object is destroyed before the request for it has been carried out. The manager must
        // notice that and make a new window, not hand out the dead one.
        Contexts.Activate<UIFirstContext>().SceneObject.DestroyNow();
        var window = Contexts.Activate<UIFirstContext>();
        PlayFrames(Animation * 2);
        Assert.True(window is { IsDestroyed: false, IsVisible: true });
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_must_stay_visible_ignores_requests_to_hide()
    {
        Begin();
        var window = Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        // The flags belong to this window and outweigh the request, which is dropped and not kept
        // for later: after they are removed, closing has to be asked for again.
        window.SetOwnFlags(ContextFlags.KeepVisible | ContextFlags.KeepAlive);
        PlayFrames(1);
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(Animation * 2);
        Assert.True(window.IsVisible);
        Contexts.RemoveFlags<UIFirstContext>();
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(Animation * 2);
        Assert.True(window.IsDestroyed);
    }

    [Fact]
    public void A_child_comes_and_goes_with_its_parent()
    {
        Begin();
        var (parent, child) = (Contexts.Preload<UIFirstContext>(), Contexts.Preload<UISecondContext>());
        child.SetParent(parent);
        // Only the parent is ever asked for; the child has no request of its own.
        Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(2);
        Assert.True(child.IsVisible);
        Contexts.Deactivate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(2);
        Assert.False(child.IsVisible);
    }

    [Fact]
    public void Shared_data_is_there_when_somebody_asks_for_it()
    {
        Begin();
        // Asking is enough to make the data and activate it at once, without a frame. The base
        // type is then answered with the same object, not with a second one.
        var special = Contexts.Get<SpecialDataContext>();
        Assert.Equal((1, true), (special.Activations, special.IsActivated));
        Assert.Same(special, Contexts.Get<DataContext>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Shared_data_begins_anew_whenever_a_state_wants_it()
    {
        Begin();
        var data = Contexts.Get<SpecialDataContext>();
        for (var entry = 0; entry < 3; entry++)
        {
            data.Deactivate();
            data.Activate();
        }
        // Get has activated the data once, so three full rounds would give 4 and 3. The first
        // round is passed over because the data has not been used yet, which leaves 3 and 2.
        Assert.Equal((3, 2), (data.Activations, data.Deactivations));   // at the first entry it was fresh
    }

    [Fact]
    public void Tokens_end_with_what_they_were_taken_for()
    {
        Begin();
        var window = Contexts.Preload<UIFirstContext>();
        Contexts.Activate<UIFirstContext>(ContextActionFlags.NoAnimation);
        PlayFrames(1);
        // The first token ends when closing begins, the second when the window is hidden, the
        // third only when it is destroyed. Preloading keeps the window alive so that the last two
        // can be told apart.
        CancellationToken before = window.GetOnBeforeDeactivateCancellationToken(), during = window.GetOnDeactivateCancellationToken(),
            end = window.GetOnDestroyCancellationToken();
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(3);
        Assert.Equal((true, false), (before.IsCancellationRequested, during.IsCancellationRequested));
        PlayFrames(Animation);
        Assert.Equal((true, false), (during.IsCancellationRequested, end.IsCancellationRequested));
        // A token taken after the closing belongs to the next opening and must not be born
        // cancelled.
        Assert.False(window.GetOnDeactivateCancellationToken().IsCancellationRequested);
        window.SceneObject.DestroyNow();
        Assert.True(end.IsCancellationRequested);
    }

    [Fact]
    public void The_shadow_lies_right_under_the_topmost_window_that_wants_it()
    {
        Begin("underlayShadow=\"true\"");
        var shadow = Contexts.Root2D.SceneObject.Find("Shadow")!;
        var group = shadow.Get<CanvasGroup>()!;
        var (first, second) = (Contexts.Activate<UIFirstContext>(), Contexts.Activate<UISecondContext>());
        PlayFrames(Animation * 2);
        Assert.Equal(1, group.Alpha);
        Assert.True(group.BlocksRaycasts);
        // Shadow and windows are siblings, so the order is first window, shadow, second window.
        Assert.Equal((0, 1, 2), (first.SortedPosition, shadow.Transform.SiblingIndex, second.SortedPosition));

        // Does what a click on the shadow does. Only the window right above it is told.
        shadow.Get<ModalShadow>()!.RequestDeactivate();
        PlayFrames(2);
        Assert.Equal(("+", "+shadow"), (string.Concat(first.Told), string.Concat(second.Told)));

        Contexts.Deactivate<UISecondContext>();
        PlayFrames(Animation * 2);
        // With the second window gone, the shadow moves down under the first one, which now lies
        // at 1. Without any window that wants it, it turns invisible and lets clicks through.
        Assert.Equal((1, 0), (first.SortedPosition, shadow.Transform.SiblingIndex));
        Contexts.Deactivate<UIFirstContext>();
        PlayFrames(Animation * 2);
        Assert.Equal((0, false), (group.Alpha, group.BlocksRaycasts));
    }

    [Fact]
    public void A_colour_that_lies_over_the_shadow_can_be_taken_out_of_it()
    {
        var shadow = new Color(0.2f, 0.1f, 0.3f, 0.5f);
        // A modifier that is fully transparent changes nothing, and one that is fully opaque hides
        // what lies below; in both cases the shadow is given back as it was.
        Assert.Equal(shadow, ModalShadow.SubtractModifier(shadow, default));
        Assert.Equal(shadow, ModalShadow.SubtractModifier(shadow, new(1, 1, 1, 1)));
        var modifier = new Color(0, 0.4f, 0.8f, 0.25f);
        var rest = ModalShadow.SubtractModifier(shadow, modifier);
        // Both together on a grey of 0.6 look like the shadow alone.
        Color Over(Color below, Color c) => Color.Lerp(below, c.WithAlpha(1), c.A);
        var grey = new Color(0.6f, 0.6f, 0.6f);
        // Take the red part: the shadow alone turns 0.6 into 0.4. The modifier adds no red and
        // lets 0.75 through, so the rest must leave about 0.533, as 0.533 * 0.75 = 0.4.
        Assert.Equal(Over(grey, shadow), Over(Over(grey, rest), modifier));
    }

    [Fact]
    public void Hotkeys_reach_the_newest_window()
    {
        Begin();
        var (first, second) = (Contexts.Activate<UIFirstContext>(), Contexts.Activate<UISecondContext>());
        PlayFrames(Animation * 2);

        Press(Key.Escape);
        Assert.Equal(("+", "+back"), (string.Concat(first.Told), string.Concat(second.Told)));
        // Changes only the order. The next key press goes to the first window, and the second does
        // not hear it any more.
        Contexts.BringToFront<UIFirstContext>();
        Press(Key.Escape);
        Assert.Equal(("+back", "+back"), (string.Concat(first.Told), string.Concat(second.Told)));
    }

    static void Press(Key key)
    {
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = key });
        // The key stays down for two frames so that the press is handled, and the frame after its
        // release lets the next Press begin with the key up.
        PlayFrames(2);
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = key });
        PlayFrames(1);
    }
}
