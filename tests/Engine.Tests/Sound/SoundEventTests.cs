/*
 * Follows sound instances through starting, playing, stopping and release, driven by the game loop
 * alone. The constructor registers a few events with known lengths and fades, and the tests step
 * time in frames of 0.1 seconds and read the state in between. Expected states therefore follow
 * from adding up the seconds run, and checks keep some distance from the exact end of a sound or
 * fade.
 */
namespace Engine.Tests;

public sealed class SoundEventTests : EngineTest
{
    const double Frame = 0.1;

    public SoundEventTests() => SoundSystem.AddEvents(
        new EventDescription { Path = "event:/Void" },
        new EventDescription { Path = "event:/Short", Seconds = 1.5f, Fade = 0.3f },
        new EventDescription { Path = "event:/Machine", Seconds = 0.5f, Loops = true, Fade = 0.4f, Parameters = [new EventParameter { Name = "Stop" }] },
        new EventDescription { Path = "event:/Music/Tune", Seconds = 10, Parameters = [new EventParameter { Name = "Ducking", Default = 1 }] });

    static void Run(float seconds) => GameLoop.Play(seconds, Frame);

    static EventInstance Started(string path)
    {
        var instance = SoundSystem.CreateInstance(path);
        instance.Start();
        return instance;
    }

    [Fact]
    public void A_sound_starts_plays_and_ends_without_a_device()
    {
        var sound = Started("event:/Short");
        Assert.Equal(PlaybackState.Starting, sound.PlaybackState);
        Run(1);
        Assert.Equal(PlaybackState.Playing, sound.PlaybackState);
        // 1.8 seconds in all, past the length of 1.5. The instance stays valid after its end
        // because nobody has released it.
        Run(0.8f);
        Assert.Equal(PlaybackState.Stopped, sound.PlaybackState);
        Assert.True(sound.IsValid);
    }

    [Fact]
    public void A_released_sound_lives_until_it_has_ended()
    {
        var sound = Started("event:/Short");
        sound.Release();
        Run(1);
        Assert.True(sound.IsValid);
        // Release only lets go of the sound. The instance becomes invalid once the 1.5 seconds are
        // over, and from then on calls return a result instead of throwing.
        Run(1);
        Assert.False(sound.IsValid);
        Assert.Equal(SoundResult.InvalidInstance, sound.Start());
    }

    [Fact]
    public void A_loop_goes_on_until_its_parameter_stop_is_set_and_can_start_again()
    {
        var machine = Started("event:/Machine");
        // Ten times the event's length of 0.5 seconds, so only looping can keep it playing.
        Run(5);
        Assert.Equal(PlaybackState.Playing, machine.PlaybackState);
        machine.SetParameter("Stop", 1);
        // Half of the 0.4 second fade, so the machine is still stopping; the next 0.5 seconds take
        // it past the end.
        Run(0.2f);
        Assert.Equal(PlaybackState.Stopping, machine.PlaybackState);
        Run(0.5f);
        Assert.Equal(PlaybackState.Stopped, machine.PlaybackState);
        machine.SetParameter("Stop", 0);
        machine.Start();
        Run(5);
        Assert.Equal(PlaybackState.Playing, machine.PlaybackState);
    }

    [Theory]
    [InlineData(StopMode.Immediate, PlaybackState.Stopped)]
    [InlineData(StopMode.AllowFadeout, PlaybackState.Stopping)]
    public void A_sound_stops_at_once_or_fades_out(StopMode mode, PlaybackState state)
    {
        var sound = Started("event:/Short");
        Run(0.5f);
        sound.Stop(mode);
        Assert.Equal(state, sound.PlaybackState);
        // Longer than the fade of 0.3 seconds, but only 0.9 seconds after the start, so the sound
        // cannot have ended by itself.
        Run(0.4f);
        Assert.Equal(PlaybackState.Stopped, sound.PlaybackState);
    }

    [Fact]
    public void Sounds_go_on_while_the_game_stands_still()
    {
        var sound = Started("event:/Short");
        Time.Scale = 0;
        Run(2);
        Assert.Equal(PlaybackState.Stopped, sound.PlaybackState);
    }

    [Fact]
    public void A_paused_bus_holds_its_sounds_and_no_others()
    {
        var tune = Started("event:/Music/Tune");
        var sound = Started("event:/Short");
        Run(1);
        SoundSystem.GetBus("bus:/Sound").IsPaused = true;
        int at = sound.TimelinePosition;
        Run(3);
        Assert.Equal(at, sound.TimelinePosition);
        // The tune has run 1 + 3 seconds, about 4000 on a timeline in milliseconds; the range
        // leaves room for two frames of lag.
        Assert.InRange(tune.TimelinePosition, 3800, 4000);
    }

    [Fact]
    public void A_parameter_found_in_one_event_serves_another_that_has_it()
    {
        SoundSystem.AddEvents(new EventDescription { Path = "event:/Other", Parameters = [new EventParameter { Name = "Ducking" }] });
        SoundSystem.GetEvent("event:/Other").GetParameter("Ducking", out var parameter);
        var tune = SoundSystem.CreateInstance("event:/Music/Tune");
        // The id was looked up in another event, so it belongs to the parameter's name rather than
        // to one event. An event without that parameter answers UnknownParameter.
        Assert.Equal(SoundResult.Ok, tune.SetParameter(parameter!.Id, 0.5f));
        tune.GetParameter("Ducking", out float value);
        Assert.Equal(0.5f, value);
        Assert.Equal(SoundResult.UnknownParameter, SoundSystem.CreateInstance("event:/Short").SetParameter(parameter.Id, 1));
    }

    [Fact]
    public void An_instance_of_an_ended_sound_does_not_reach_the_next_one()
    {
        var first = Started("event:/Short");
        first.Release();
        Run(3);
        var second = Started("event:/Short");
        // The first handle is stale by now, and stopping it must not touch the sound that started
        // after it.
        first.Stop(StopMode.Immediate);
        Assert.Equal(PlaybackState.Starting, second.PlaybackState);
    }

    [Fact]
    public void An_empty_reference_plays_the_silent_event_and_a_wrong_one_names_the_nearest()
    {
        SoundSystem.CreateInstance(default(EventReference)).GetDescription(out var description);
        Assert.Equal("event:/Void", description!.Path);
        var error = Assert.Throws<KeyNotFoundException>(() => SoundSystem.CreateInstance("event:/Shrot"));
        Assert.Contains("event:/Short", error.Message);
    }
}
