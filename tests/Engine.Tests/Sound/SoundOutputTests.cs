using System.Linq;
using Engine.Synthesis;

namespace Engine.Tests;

/// <summary>Listens to what would reach the device, frame by frame.</summary>
public sealed class SoundOutputTests : EngineTest
{
    const int FrameSamples = Acoustics.Rate / 60;

    readonly SoundOutput _output;
    readonly float[] _heard = new float[FrameSamples * 2];

    public SoundOutputTests()
    {
        _output = SoundSystem.OpenSilently(new SoundLibrary([
            ("instruments.txt", "tone : tone hz=440 a=.005 r=.005\nhigh : tone hz=6000 a=0 r=0"),
            ("effects.txt", """
                beep loud=-20 room=0 : 0 tone - .5 .7
                loud loud=-6 room=0 : 0 tone - 1 1
                hum loud=-20 room=0 loop=1 : 0 high - 1 .7
                """)]));
        SoundSystem.AddEvents(
            new EventDescription { Path = "event:/Beep", Play = [new("beep")], Vary = 0 },
            new EventDescription { Path = "event:/Loud", Play = [new("loud")], Vary = 0 },
            new EventDescription { Path = "event:/LoudToo", Play = [new("loud")], Vary = 0 },
            new EventDescription { Path = "event:/Hum", Play = [new("hum")], Vary = 0, Parameters = [new EventParameter { Name = "Stop" }] },
            new EventDescription { Path = "event:/Music/Hum", Play = [new("hum")], Vary = 0 },
            new EventDescription { Path = "event:/Alarm", Seconds = 5, Mix = [new BusMix { Volume = -20 }] },
            new EventDescription { Path = "event:/Muffled", Mix = [new BusMix { Lowpass = 300 }] });
    }

    static EventInstance Play(string path)
    {
        var sound = SoundSystem.CreateInstance(path);
        sound.Start();
        return sound;
    }

    /// <summary>The loudness of the last frame after some seconds, 0 for silence.</summary>
    float ListenAfter(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 60); i++)
        {
            GameLoop.Tick(1 / 60.0);
            _output.Mixer.Fill(_heard);
        }

        return _heard.Max(Math.Abs);
    }

    [Fact]
    public void A_sound_is_heard_for_as_long_as_it_lasts()
    {
        Play("event:/Beep").Release();
        Assert.True(ListenAfter(0.3) > 0.05f);
        Assert.Equal(0, ListenAfter(0.4));
    }

    [Fact]
    public void Repeats_within_a_moment_are_one_sound_and_of_a_kind_at_most_three_are_heard()
    {
        Play("event:/Beep");
        float one = ListenAfter(0.1);
        for (int i = 0; i < 6; i++)
        {
            Play("event:/Beep");
            Play("event:/Beep");
            ListenAfter(0.05);
        }

        Assert.Equal(3, _output.Count(SoundSystem.GetEvent("event:/Beep")));
        Assert.InRange(ListenAfter(0.02), one, one * 3.1f);
    }

    [Fact]
    public void Of_several_sounds_none_comes_twice_in_a_row()
    {
        SoundSystem.AddEvents(new EventDescription { Path = "event:/Music/Either", Play = [new("beep"), new("loud")], Vary = 0 });
        var wasLoud = new List<bool>();
        for (int i = 0; i < 8; i++)
        {
            var tune = Play("event:/Music/Either");
            wasLoud.Add(ListenAfter(0.1) > 0.3f);
            tune.Stop(StopMode.Immediate);
            ListenAfter(0.1);
        }

        Assert.Equal(wasLoud.Skip(1), wasLoud.SkipLast(1).Select(static loud => !loud));
    }

    [Fact]
    public void One_machine_is_heard_for_all_that_run_until_the_last_stops()
    {
        var first = Play("event:/Hum");
        var second = Play("event:/Hum");
        float one = ListenAfter(0.5);
        first.Stop(StopMode.Immediate);
        Assert.Equal(one, ListenAfter(0.5), 0.005f);
        second.SetParameter("Stop", 1);
        Assert.Equal(0, ListenAfter(0.5));
    }

    [Fact]
    public void A_sound_that_has_faded_away_does_not_touch_the_next_one()
    {
        SoundSystem.AddEvents(new EventDescription { Path = "event:/Long", Play = [new("beep")], Seconds = 5 });
        var faded = Play("event:/Long");
        ListenAfter(1);
        Play("event:/Hum");
        float before = ListenAfter(0.5);
        faded.Volume = 0;
        Assert.Equal(before, ListenAfter(0.2), 0.01f);
        faded.Stop(StopMode.Immediate);
        Assert.Equal(before, ListenAfter(0.2), 0.01f);
    }

    [Theory]
    [InlineData("event:/Alarm", 0.1)]      // -20 dB
    [InlineData("event:/Muffled", 0.05)]
    public void An_event_changes_a_bus_only_while_it_plays(string path, double left)
    {
        Play("event:/Music/Hum");
        float before = ListenAfter(0.5);
        var change = Play(path);
        Assert.InRange(ListenAfter(1) / before, 0, left * 1.1);
        change.Stop(StopMode.Immediate);
        Assert.Equal(before, ListenAfter(3), 0.01f);
    }

    [Fact]
    public void What_is_muted_paused_or_suspended_is_silent_and_comes_back()
    {
        Play("event:/Hum");
        var bus = SoundSystem.GetBus("bus:/Sound");
        Assert.True(ListenAfter(0.5) > 0);
        bus.IsMuted = true;
        Assert.InRange(ListenAfter(0.5), 0, 0.0001f);
        bus.Volume = float.NaN;
        ListenAfter(0.1);
        bus.Volume = 1;
        bus.IsMuted = false;
        Assert.True(ListenAfter(0.5) > 0.05f);
        SoundSystem.IsPaused = true;
        Assert.Equal(0, ListenAfter(0.5));
        SoundSystem.IsPaused = false;
        Assert.True(ListenAfter(0.5) > 0.05f);
    }

    [Fact]
    public void A_sound_that_was_held_near_its_end_gives_its_voice_back()
    {
        var beep = Play("event:/Beep");
        ListenAfter(0.3);
        beep.IsPaused = true;
        ListenAfter(0.1);
        beep.IsPaused = false;
        GameLoop.Tick(0.3);   // in which it ends
        ListenAfter(1);
        Assert.All(_output.Mixer.Voices, static voice => Assert.True(voice.IsFree));
    }

    [Theory]
    [InlineData(-1, 1, 0.6)]
    [InlineData(float.NaN, 1, 1)]
    public void A_sound_lies_to_the_side_where_it_comes_from(float x, float left, float right)
    {
        Play("event:/Hum").Set3DAttributes(new(new Vector3(x * 100, 0, 0)));
        float loudest = ListenAfter(0.5);
        Assert.Equal(left, _heard.Where((_, i) => i % 2 == 0).Max() / loudest, 0.05f);
        Assert.Equal(right, _heard.Where((_, i) => i % 2 == 1).Max() / loudest, 0.05f);
    }

    [Fact]
    public void A_layer_plays_in_step_as_loud_as_its_parameter()
    {
        SoundSystem.AddEvents(new EventDescription
        {
            Path = "event:/Music/Layered",
            Play = [new("hum")],
            Vary = 0,
            Parameters = [new EventParameter { Name = "Rush", IsGlobal = true, Layer = new("hum") }],
        });
        Play("event:/Music/Layered");
        float alone = ListenAfter(1);
        SoundSystem.SetParameter("Rush", 1);
        Assert.Equal(2, ListenAfter(10) / alone, 0.05f);
    }

    [Fact]
    public void However_loud_it_gets_the_output_never_clips()
    {
        Play("event:/Loud");
        Play("event:/LoudToo");
        for (int i = 0; i < 20; i++)
            Assert.InRange(ListenAfter(1 / 60.0), 0, 0.88f);
        Assert.InRange(_heard.Max(), 0.75f, 0.88f);
    }

    [Fact]
    public void Mixing_allocates_nothing()
    {
        Play("event:/Hum");
        Play("event:/Music/Hum").Pitch = 1.1f;
        ListenAfter(0.2);
        Assert.Equal(0, Allocation.By(() =>
        {
            for (int i = 0; i < 30; i++)
            {
                _output.Mixer.Fill(_heard);
                SoundSystem.Update(1 / 60f);
            }
        }));
    }
}
