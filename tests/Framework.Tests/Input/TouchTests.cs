/*
 * Drives the parts that live on touches and pointers inside a started game: the on-screen stick,
 * the registration of event systems and the simulator of several touches. Each test starts from a
 * game or a development flag that it sets itself, feeds in touches or clicks, plays frames, and
 * reads the outcome from CoreHub.Input or Engine.Input.
 */
using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Input;

public sealed class TouchTests : GameTest
{
    /// <summary>
    /// The least a game needs to start: its task is complete at once, so no test waits for it.
    /// </summary>
    sealed class Beginning : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    static void Touch(DeviceEventKind kind, int finger, float x, float y = 100)
    {
        DeviceEvents.Add(new(kind) { Code = finger, Position = new(x, y) });
        PlayFrames(1);
    }

    [Fact]
    public void A_finger_on_the_left_half_moves_the_stick()
    {
        StartGame(typeof(Beginning));
        var knob = (RectTransform)new SceneObject("Knob", null, typeof(RectTransform)).Transform;
        var stick = new SceneObject("Stick").Add<TouchInputController>();
        stick.JoyPos = knob;
        PlayFrames(2);
        Assert.False(stick.SceneObject.ActiveSelf);
        // The stick stays hidden until input is switched on, and locking and unlocking once brings
        // that about.
        CoreHub.Input.Disable(this).Dispose();
        Assert.True(stick.SceneObject.ActiveSelf);
        var axes = CoreHub.Input.GetAxises().Single(device => device.Key.Name == "Stick").Value.ConvertAll(axis => axis.Axis);

        // 900 lies on the right half, so this finger is ignored and the knob stays hidden.
        Touch(DeviceEventKind.TouchDown, 1, 900);
        Assert.False(knob.SceneObject.ActiveSelf);
        Touch(DeviceEventKind.TouchDown, 2, 200);
        Assert.Equal((true, 0f), (knob.SceneObject.ActiveSelf, axes[0].Value));
        // The finger is 48 pixels from where it went down, twice the radius. The axis stops at 1
        // and the knob at 200 + 24 = 224.
        Touch(DeviceEventKind.TouchMoved, 2, 248);   // the radius is 24 pixels
        Assert.Equal((1f, 0f, 224f), (axes[0].Value, axes[1].Value, knob.Position.X));
        // Another finger on the left half neither takes over the stick nor lets it go. Finger 2
        // then stands 12 pixels up, and 12 / 24 = 0.5.
        Touch(DeviceEventKind.TouchDown, 3, 100);
        Touch(DeviceEventKind.TouchUp, 3, 100);
        Touch(DeviceEventKind.TouchMoved, 2, 200, 112);
        Assert.Equal((0f, 0.5f), (axes[0].Value, axes[1].Value));
        Touch(DeviceEventKind.TouchUp, 2, 200, 112);
        Assert.Equal((0f, false), (axes[1].Value, knob.SceneObject.ActiveSelf));

        stick.SceneObject.DestroyNow();
        Assert.DoesNotContain(CoreHub.Input.ActiveControllers.Values, key => key.StartsWith("Stick"));
    }

    [Fact]
    public void Every_event_system_is_known_while_it_is_there()
    {
        StartGame(typeof(Beginning));
        var early = new SceneObject("Early").Add<EventSystemRegistrator>();
        Assert.Empty(CoreHub.Input.EventSystems);
        // Whoever was there before this event is registered by it, and whoever comes later
        // registers at once. Switching off and destroying both take the entry away.
        CoreHub.Events.OnGameEngineInitialize.Invoke();
        var late = new SceneObject("Late").Add<EventSystemRegistrator>();
        Assert.Equal(2, CoreHub.Input.EventSystems.Count);

        early.Enabled = false;
        late.SceneObject.DestroyNow();
        Assert.Empty(CoreHub.Input.EventSystems);
    }

    [Fact]
    public void Marked_places_are_touched_together_and_left_one_by_one()
    {
        MainThread.Enter();
        App.IsDevelopment = true;
        try
        {
            var simulator = new SceneObject("Touches").Add<MultipleTouchesSimulator>();
            var surface = simulator.SceneObject.Add<EmptySurface>();
            // Sets the field by its name, as authored data would, so renaming "surface" breaks
            // this test.
            AuthoredField.Find(typeof(MultipleTouchesSimulator), "surface")!.Set(simulator, surface);
            simulator.StartEventsCapture();
            foreach (var x in (float[])[100, 200, 300])
                simulator.OnPointerClick(new() { Position = new(x, 50) });
            // The three recorded places are played back from here: all are down after two frames
            // and gone after two more.
            simulator.StopEventsCapture();

            PlayFrames(2);
            Assert.Equal([100, 200, 300], Engine.Input.Touches.Select(touch => touch.Position.X));
            PlayFrames(2);
            Assert.Empty(Engine.Input.Touches);
        }
        finally
        {
            // The flag is static and would reach other tests. The check below needs it off as
            // well, since outside development the simulator removes its own object.
            App.IsDevelopment = false;
        }
        var forPlayers = new SceneObject("Touches");
        forPlayers.Add<MultipleTouchesSimulator>();
        PlayFrames(1);
        Assert.True(forPlayers.IsDestroyed);
    }

    sealed class EmptySurface : Graphic;
}
