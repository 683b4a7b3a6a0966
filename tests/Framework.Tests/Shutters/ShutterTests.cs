/*
 * Checks how shutters close and open over time. The work returned by Activate, Deactivate or
 * DeactivateAll is handed to Run; the tests then play frames and read Phase, where 0 is open and 1
 * is fully closed. The value returned by Run tells whether that work is still going on.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Shutters;

public sealed class ShutterTests : GameTest
{
    sealed class ShutterStart : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    public ShutterTests() => StartGame(typeof(ShutterStart));

    static ShutterController Controller => CoreHub.ShutterController;

    static FaderShutterNode Fader => Controller.Get<FaderShutterNode>();

    [Fact]
    public void A_fader_covers_the_screen_in_a_quarter_of_a_second_and_switches_itself_off_afterwards()
    {
        Assert.Equal(0, Controller.Phase);
        var closing = Controller.Run(Fader.Activate(instant: false, autoClose: true));
        // At sixty frames a second a quarter of a second is fifteen frames: eight give about 0.53,
        // and seventeen are past the end.
        PlayFrames(8);
        Assert.InRange(Controller.Phase, 0.4f, 0.6f);
        PlayFrames(9);
        Assert.Equal((1, false), (Controller.Phase, closing.IsRunning));

        Controller.Run(Controller.DeactivateAll(deactivatePersistent: false));
        PlayFrames(18);
        Assert.Equal((0, false), (Controller.Phase, Fader.SceneObject.ActiveSelf));
    }

    [Fact]
    public void A_long_frame_does_not_make_the_fade_jump()
    {
        Controller.Run(Fader.Activate(instant: false, autoClose: true));
        // One frame of two seconds is far longer than the whole fade, yet may move it only by a
        // small step.
        GameLoop.Tick(2);
        Assert.InRange(Fader.Alpha, 0.01f, 0.09f);
    }

    [Fact]
    public void A_persistent_shutter_opens_only_when_it_is_meant()
    {
        // With autoClose false the shutter is persistent, so DeactivateAll passes over it until
        // deactivatePersistent is true.
        Controller.Run(Fader.Activate(instant: true, autoClose: false));
        Controller.Run(Controller.DeactivateAll(deactivatePersistent: false));
        PlayFrames(30);
        Assert.Equal(1, Fader.Phase);
        Controller.Run(Controller.DeactivateAll(deactivatePersistent: true));
        PlayFrames(30);
        Assert.Equal(0, Fader.Phase);
    }

    [Fact]
    public void The_last_request_counts()
    {
        var closing = Controller.Run(Fader.Activate(instant: false, autoClose: true));
        PlayFrames(5);
        // Starting the opening stops the closing that is still under way, so only one of them goes
        // on changing the phase.
        var opening = Controller.Run(Fader.Deactivate(instant: false));
        PlayFrames(2);
        Assert.Equal((false, true), (closing.IsRunning, opening.IsRunning));
        PlayFrames(10);
        Assert.Equal(0, Fader.Phase);
    }

    [Fact]
    public void An_animated_shutter_keeps_a_distance_between_two_changes()
    {
        Write("animators/shutter", """
            <Animator>
              <State name="Deactivate"><Change field="CanvasGroup.Alpha" keys="0: 1; 0.3: 0"/></State>
              <State name="Activate"><Change field="CanvasGroup.Alpha" keys="0: 0; 0.3: 1"/></State>
            </Animator>
            """);
        Write("shutter", """<Rect><CanvasGroup/><Animator controller="animators/shutter" isUnscaled="true"/><AnimatedShutterNode/></Rect>""");
        Assets.Forget();
        var shutter = Assets.Template("shutter")!.Copy().Get<AnimatedShutterNode>()!;

        shutter.Run(shutter.Activate(instant: true, autoClose: true));
        Assert.Equal(1, shutter.Phase);
        var opening = shutter.Run(shutter.Deactivate(instant: false));
        PlayFrames(20);
        // At sixty frames a second the clip of 0.3 seconds would be over after eighteen frames,
        // yet after twenty the phase is still 1: the opening is held back for a while after the
        // closing.
        Assert.Equal(1, shutter.Phase);
        PlayFrames(30);
        Assert.Equal((0, false), (shutter.Phase, opening.IsRunning));
        Assert.Empty(Errors);
    }
}
