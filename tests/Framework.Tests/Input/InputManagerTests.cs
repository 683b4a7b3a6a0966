/*
 * Runs a whole InputManager against made-up device events and a real settings file in a temporary
 * folder. Send queues an event and plays one frame, while DeviceEvents.Add alone only queues it,
 * which is how several events get into the same frame. Around the actions themselves the tests
 * cover saved bindings, the list of devices, the input lock with its owners, and the tasks that
 * wait for clicks and touches. Saving ends on disk later, so DiskWriter.Finish has to come before
 * a look at the result.
 */
using System.IO;
using System.Linq;
using System.Threading;
using Engine;
using SVCore;

namespace Framework.Tests.Input;

public class InputManagerTests : InputTest
{
    [Fact]
    public void Keys_are_actions_of_the_player()
    {
        // Press has already played the frame in which the action counts as pressed. One frame
        // later it is only held, and the frame of the release reports it as released.
        Press(Key.W);
        Assert.True(Manager.IsActionPressed(InputActionType.NavUp));
        Assert.Equal(1, Manager.GetAction(InputActionType.NavUp));
        Assert.Equal((InputDeviceType.Keyboard, true), (Manager.LastActionDevice, Manager.LastActionByButton));

        PlayFrames(1);
        Assert.False(Manager.IsActionPressed(InputActionType.NavUp));
        Assert.True(Manager.IsActionHold(InputActionType.NavUp));

        Release(Key.W);
        Assert.True(Manager.IsActionReleased(InputActionType.NavUp));
        Assert.Equal("W, UpArrow", Manager.GetActionBinds(InputActionType.NavUp));
        Assert.Equal("NONE", Manager.GetActionBinds(InputActionType.MenuLayerSeparator));
    }

    [Fact]
    public void A_key_that_is_down_for_less_than_a_frame_counts()
    {
        // Only queued, so that the key goes down and up in the single frame that Release plays.
        // The press must still be reported, and nothing may stay held afterwards.
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.Escape });
        Release(Key.Escape);
        Assert.True(Manager.IsActionPressed(InputActionType.NavBack));
        PlayFrames(1);
        Assert.False(Manager.IsActionHold(InputActionType.NavBack));
    }

    [Fact]
    public void A_controller_goes_back_with_its_button_from_the_moment_it_is_connected()
    {
        Press(ControllerButton.East);
        Assert.False(Manager.IsActionPressed(InputActionType.NavBack));
        // Lets the button go before the controller is added, so that the next press is a new one
        // and not the rest of this one.
        Send(new(DeviceEventKind.ButtonUp) { Button = ControllerButton.East });

        Send(new(DeviceEventKind.ControllerAdded));
        Press(ControllerButton.East);
        Assert.True(Manager.IsActionPressed(InputActionType.NavBack));
        Assert.Equal(InputDeviceType.Gamepad, Manager.LastActionDevice);
        Assert.Equal("Left Stick X", Manager.GetAxises().Single().Value[0].Name);

        // The bindings of the controller go with it, and the list of NavBack falls back to the key
        // alone.
        Send(new(DeviceEventKind.ControllerRemoved));
        Assert.Equal("Escape", Manager.GetActionBinds(InputActionType.NavBack));
    }

    [Fact]
    public void A_key_that_the_player_binds_anew_stays_so_in_the_next_run()
    {
        var keyboard = Manager.Devices.DeviceList[0];
        Assert.NotNull(Manager.SetBind(keyboard, Manager.GetActionInfo(InputActionType.NavBack), "Q"));
        // Takes the key from NavUp, which had it as "W": names are matched without regard to case,
        // but kept as they were written. NavUp is left with UpArrow, and NavBack has three keys.
        Manager.SetBind(keyboard, Manager.GetActionInfo(InputActionType.NavBack), "w");
        InputManager.Settings.Options.FirstValue = 0.25f;

        // Replaces Manager, so the keyboard has to be fetched again from the new one below.
        RestartProgram();

        Assert.Equal("Escape, Q, w", Manager.GetActionBinds(InputActionType.NavBack));
        Assert.Equal("UpArrow", Manager.GetActionBinds(InputActionType.NavUp));
        Assert.Equal(0.25f, InputManager.Settings.Options.FirstValue);
        Press(Key.Q);
        Assert.True(Manager.IsActionPressed(InputActionType.NavBack));

        Manager.DeviceReset(Manager.Devices.DeviceList[0]);
        Assert.Equal("Escape", Manager.GetActionBinds(InputActionType.NavBack));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nothing_is_bound_to_no_action()
    {
        // The refused call returns null and leaves the ten bindings of the keyboard as they were.
        Assert.Null(Manager.SetBind(Manager.Devices.DeviceList[0], Manager.GetActionInfo(InputActionType.ErrorAction), "Q"));
        Assert.Equal(10, InputManager.Settings.DeviceBinds["Keyboard#1"].Binds.Count);
    }

    [Fact]
    public void The_file_keeps_its_member_names()
    {
        Manager.SetBind(Manager.Devices.DeviceList[0], Manager.GetActionInfo(InputActionType.NavOk), "");
        var binds = InputManager.Settings.DeviceBinds["Keyboard#1"].Binds;
        // Cuts the live list down to its first entry, which keeps the expected text short.
        binds.RemoveRange(1, binds.Count - 1);
        Manager.Save();
        // Save does not promise a finished file. This waits for the writer, for 30 seconds at
        // most, before the file is read.
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        // The names in the file differ from those in the code, such as Profiles for DeviceBinds. A
        // change to them would make the files that players already have unreadable, so the text is
        // compared as a whole, with spaces left out.
        Assert.Equal("""{"Profiles":{"Keyboard#1":{"Version":"1","Kind":"Keyboard","Buttons":[{"Direction":"Positive","Action":"NavUp","ControlName":"W"}]}},"SettingsJson":"{\"FirstValue\":\"0\",\"SecondValue\":\"1\"}"}"""
            + Environment.NewLine, File.ReadAllText(ConfigFile).Replace(" ", ""));
    }

    /// <summary>
    /// Three ways to fail: JSON that breaks off, an action name that does not exist, and a number
    /// in place of a name. Each must log the error and bring back the default keys.
    /// </summary>
    [Theory]
    [InlineData("{\"Profiles\": {")]
    [InlineData("{\"Profiles\": {\"Keyboard#1\": {\"Buttons\": [{\"Action\": \"Jump\"}]}}}")]
    [InlineData("{\"Profiles\": {\"Keyboard#1\": {\"Buttons\": [{\"Action\": \"99\", \"ControlName\": \"W\"}]}}}")]
    public void A_broken_file_costs_no_more_than_the_bindings(string text)
    {
        File.WriteAllText(ConfigFile, text);
        Manager.Devices.Remove(Manager.Devices.DeviceList[0]);
        Manager.DestroyNow();
        // Kept in a local, since the Manager property still holds the destroyed one. The file is
        // read when the new manager starts, so it had to be written before.
        var manager = new SceneObject("Input").Add<InputManager>();
        Assert.Contains(Errors, error => error.Contains("Loading input config is failed - loading default data"));
        Assert.Equal("W, UpArrow", manager.GetActionBinds(InputActionType.NavUp));
    }

    [Fact]
    public void Devices_of_one_name_are_numbered_in_their_order()
    {
        var (first, second) = (new InputDevice { Id = 7, Name = "Pad", LookupName = "1" }, new InputDevice { Id = 7, Name = "Pad", LookupName = "2" });
        Manager.Devices.Add(first);
        Manager.Devices.Add(second);
        var generation = Manager.ControllersListGeneration;
        Assert.Equal(("Pad#1", "Pad#2"), (Manager.ActiveControllers[first], Manager.ActiveControllers[second]));

        // The numbers close up when a device leaves: the second pad turns from Pad#2 into Pad#1.
        // The generation rises by one, which tells users of the list to read it again.
        Manager.Devices.Remove(first);
        Assert.Equal(("Pad#1", generation + 1), (Manager.ActiveControllers[second], Manager.ControllersListGeneration));
        Assert.Same(second, Manager.Devices.Find(7, "2"));
        // A search for the device that has gone gives an object with a name to read, not null.
        Assert.Equal("", Manager.Devices.Find(7, "1").Name);
    }

    /// <summary>
    /// One hint is enough, either in the name of the device or in the name of an axis. Without any
    /// it is a gamepad.
    /// </summary>
    [Theory]
    [InlineData("Racing Pad", "Left Stick X", InputDeviceType.Wheel)]
    [InlineData("Pad", "Steering Wheel", InputDeviceType.Wheel)]
    [InlineData("Pad", "Left Stick X", InputDeviceType.Gamepad)]
    public void Wheels_are_known_by_their_names(string name, string axis, InputDeviceType type) =>
        Assert.Equal(type, DeviceBindings.ClassifyDevice(new ControllerDevice { Name = name, AxisNames = [axis] }));

    [Fact]
    public void In_fixed_steps_a_paused_game_still_hears_the_player()
    {
        Manager.InputUpdateMode = InputStepMode.FixedStep;
        Manager.PollingMode = true;
        // Long enough for a fixed step to run, which takes back the PollingMode set above.
        GameLoop.Tick(0.061);
        Assert.False(Manager.PollingMode);

        // The game stands still from here on, yet the key must be noticed in the one frame that
        // Press plays.
        Time.Scale = 0;
        Press(Key.Escape);
        Assert.True(Manager.IsActionPressed(InputActionType.NavBack));
    }

    [Fact]
    public void The_lock_counts_owners_and_not_calls()
    {
        var (first, second) = (new object(), new object());
        Manager.Disable(first);
        // The same owner locks twice but counts once, so disposing this one handle frees all that
        // first holds.
        var handle = Manager.Disable(first);
        Manager.Disable(second, 0.5f);
        // A shorter time does not cut the longer one. After 0.3 seconds the 0.2 are over and the
        // lock still holds; after 0.55 the 0.5 are over too and input is back.
        Manager.Disable(second, 0.2f);
        Assert.True(HotkeyManager.IsSleeping());

        handle.Dispose();
        GameLoop.Play(0.3);
        Assert.False(Manager.InputEnabled);
        GameLoop.Play(0.25);
        Assert.True(Manager.InputEnabled);
        Assert.False(HotkeyManager.IsSleeping());

        // The owner locks anew, and the used handle must not open this later lock.
        Manager.Disable(first);
        handle.Dispose();   // it has unlocked already
        Assert.False(Manager.InputEnabled);
        Manager.Disable();
        // Drops every lock at once, both that of first and the one without an owner.
        Manager.ResetInputEnabledState();
        Assert.True(Manager.InputEnabled);
    }

    [Theory]
    [InlineData(null, true)]   // forgotten
    [InlineData("the server changes the account", false)]
    public void Whoever_keeps_the_player_waiting_says_why_or_loses_the_lock(string? reason, bool isTaken)
    {
        // Tells the lock that the game is waiting for the player. A lock held then without a
        // reason is taken away within the 12 seconds played here, while one with a reason stays.
        InputLock.IsPlayersTurn = static () => true;
        var handle = Manager.Disable(this, reason: reason);
        GameLoop.Play(12);
        Assert.Equal(isTaken, Manager.InputEnabled);
        handle.Dispose();
        // The reason belonged to the earlier lock. The same owner gets no credit for it now, so
        // this lock is lost in both cases.
        Manager.Disable(this);   // another time, and without a reason
        GameLoop.Play(12);
        Assert.True(Manager.InputEnabled);
    }

    [Fact]
    public void Locking_switches_devices_that_can_be_switched()
    {
        var states = new List<string>();
        // Added first, so that its exception comes before the turn of the second device, which
        // must be switched off and on all the same.
        Manager.Devices.Add(new() { Id = 2, OnDisabled = () => throw new InvalidOperationException("stuck") });
        Manager.Devices.Add(new() { Id = 2, OnDisabled = () => states.Add("off"), OnEnabled = () => states.Add("on") });
        Manager.Disable().Dispose();
        Assert.Equal(["off", "on"], states);
    }

    [Fact]
    public void A_new_finger_ends_the_wait_for_the_next_touch()
    {
        static void Touch(DeviceEventKind kind, int finger) => Send(new(kind) { Code = finger, Position = new(10 + finger) });
        Touch(DeviceEventKind.TouchDown, 1);
        Touch(DeviceEventKind.TouchDown, 2);
        // Starts with two fingers already down. Neither they nor the lifting of one may end the
        // wait; finger 3 does, and then fingers 1 and 3 make the count of 2.
        var wait = Manager.WaitForNextTouchAsync();
        Touch(DeviceEventKind.TouchUp, 2);
        PlayFrames(2);
        Assert.False(wait.IsCompleted);
        Touch(DeviceEventKind.TouchDown, 3);
        PlayFrames(1);
        Assert.True(wait.IsCompletedSuccessfully);
        Assert.Equal(2, Manager.GetTouchCount());
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_and_can_be_given_up()
    {
        using var source = new CancellationTokenSource();
        // Both tasks wait for the same click. Cancelling one between press and release must not
        // disturb the other.
        var (click, givenUp) = (Manager.WaitForClickAsync(), Manager.WaitForClickAsync(source.Token));
        Send(new(DeviceEventKind.MouseDown));
        PlayFrames(2);
        Assert.False(click.IsCompleted);
        source.Cancel();
        Send(new(DeviceEventKind.MouseUp));
        PlayFrames(2);
        Assert.True(click.IsCompletedSuccessfully);
        Assert.True(givenUp.IsCanceled);
    }

    /// <summary>A frame can be long, and a hand is quick.</summary>
    [Theory]
    [InlineData(DeviceEventKind.MouseDown, DeviceEventKind.MouseUp)]
    [InlineData(DeviceEventKind.TouchDown, DeviceEventKind.TouchUp)]
    [InlineData(DeviceEventKind.KeyDown, DeviceEventKind.KeyUp)]
    public void A_click_within_one_frame_is_heard_and_only_once(DeviceEventKind down, DeviceEventKind up)
    {
        MainThread.Enter();
        var (clicks, touches) = (0, 0);
        async Task CountClicks()
        {
            // The counter rises after each finished wait, and the next wait starts at once. A
            // click reported twice would therefore be counted twice.
            for (; ; clicks++)
                await (down == DeviceEventKind.KeyDown ? Manager.WaitForKeyClickAsync(Key.A) : Manager.WaitForClickAsync());
        }
        async Task CountTouches()
        {
            for (; ; touches++)
                await Manager.WaitForNextTouchAsync();
        }
        CountClicks().Forget();
        CountTouches().Forget();
        for (var i = 0; i < 20; i++)
        {
            // Queued without a frame, so that Send plays press and release together: 20 rounds are
            // 20 clicks in 20 frames.
            DeviceEvents.Add(new(down) { Key = Key.A });
            Send(new(up) { Key = Key.A });
        }
        PlayFrames(3);
        // A mouse press counts as a touch and a tap counts as a click, so both counters reach 20.
        // A key gives clicks alone. The frames played before would bring any surplus to light.
        Assert.Equal((20, down == DeviceEventKind.KeyDown ? 0 : 20), (clicks, touches));
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        Press(Key.W);
        // Frames to warm up, so that what is allocated once does not count. W stays down, and the
        // measured frame has a held action to deal with.
        PlayFrames(5);
        Assert.Equal(0, AllocatedBytes(() => GameLoop.Tick(1 / 60.0)));
    }

    [Fact]
    public void A_game_that_cannot_write_into_its_folder_ends_all_the_same()
    {
        Directory.CreateDirectory(ConfigFile);   // in the way of the file
        // Ending the game saves the settings, which cannot work here. The failure may show up as a
        // warning, but not as an error or an exception.
        CoreHub.Events.OnGameEngineStop.Invoke();
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        PlayFrames(1);
        Assert.Contains(Logged, static line => line.Kind == LogKind.Warning);
        Assert.DoesNotContain(Logged, static line => line.Kind is LogKind.Error or LogKind.Exception);
    }
}
