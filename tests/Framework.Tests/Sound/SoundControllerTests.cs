/*
 * Checks music, presets, volumes, one-shot sounds and fades by asking the sound system what is
 * playing after a given stretch of game time. The cases act on the controller from the base class,
 * move time on with GameLoop.Play or PlayFrames, and read the result back by event or bus path. A
 * fader made by a case is ticked by the local Play helper, while a sound handed to
 * Controller.Follow needs only the game loop.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Sound;

public class SoundControllerTests : SoundTest
{
    [Fact]
    public void Music_changes_when_the_old_one_has_faded()
    {
        Controller.PlayMusic(MusicType.Level);
        GameLoop.Play(0.5);
        // The change is asked for here: 0.9 s later neither track is heard, and by 1.1 s Menu has
        // begun. Asking for Menu twice must not start the wait again.
        Controller.PlayMusic(MusicType.Menu);
        Controller.PlayMusic(MusicType.Menu);
        GameLoop.Play(0.9);
        Assert.False(IsHeard(Menu) || IsHeard(Level));
        GameLoop.Play(0.2);
        Assert.True(IsHeard(Menu));

        // Music has to fade even while game time stands still: Menu still plays right after the
        // request and is gone 2 s later at scale 0.
        Time.Scale = 0;
        Controller.PlayMusic(MusicType.Silence);
        Assert.True(IsHeard(Menu));
        GameLoop.Play(2);
        Assert.False(IsHeard(Menu) || IsHeard(Level));
    }

    [Fact]
    public void A_preset_changes_the_mix_until_the_next_one()
    {
        Controller.SetPreset(SoundPreset.Pause);
        Assert.True(IsHeard("event:/Snapshot/Pause"));
        Controller.SetPreset(SoundPreset.Unknown);
        Controller.SetPreset(SoundPreset.LevelEnd);
        Assert.False(IsHeard("event:/Snapshot/Pause"));
        Assert.True(IsHeard("event:/Snapshot/LevelEnd"));
        Controller.SetPreset(SoundPreset.Normal);
        Assert.False(IsHeard("event:/Snapshot/LevelEnd"));
        Controller.SetPreset(SoundPreset.Pause);
        Assert.True(IsHeard("event:/Snapshot/Pause"));
    }

    [Fact]
    public void Every_volume_moves_its_bus()
    {
        Controller.SetMusicVolume(0.25f);
        Controller.SetSoundVolume(0.5f);
        Controller.SetMasterVolume(0.75f);
        Controller.SetMusicMute(true);
        // Muting leaves the volume itself alone, so Music still reads 0.25.
        Assert.Equal((0.25f, 0.5f, 0.75f), (VolumeOf("bus:/Music"), VolumeOf("bus:/Sound"), VolumeOf("bus:/")));
        Assert.True(SoundSystem.GetBus("bus:/Music").IsMuted);

        static float VolumeOf(string path) => SoundSystem.GetBus(path).Volume;
    }

    [Fact]
    public void Every_sound_of_the_interface_is_there()
    {
        foreach (var type in Enum.GetValues<UISoundType>())
        {
            // Counted anew before each call, because sounds of earlier rounds may still be
            // playing; only a rise shows that this type is heard.
            var before = CountAll();
            Controller.PlayUISound(type);
            Assert.True(CountAll() > before, $"{type} is silent");
        }

        static int CountAll()
        {
            var count = 0;
            foreach (var path in SoundSystem.EventPaths)
                count += SoundSystem.CountPlaying(path);
            return count;
        }
    }

    [Fact]
    public void A_sound_that_does_not_exist_stops_nothing()
    {
        Assert.Equal(0, Controller.Play2DSound(default));
        Assert.Equal(0, Controller.Play2DSound(new("event:/Nowhere")));
        Assert.False(Controller.CreateSoundEvent(new("event:/Nowhere")).IsValid);
        SoundSystem.AddEvents(new EventDescription { Path = "event:/Test", Seconds = 1.5f });
        Assert.Equal(1.5f, Controller.Play2DSound(new("event:/Test")));
    }

    [Fact]
    public void A_fade_that_is_turned_round_goes_on_from_what_is_heard()
    {
        var fader = new SoundFader(new(Menu));
        fader.Create(Controller);
        fader.Play(2);
        // Half a second of a 2 s fade gives 0.5 / 2 = 0.25, and 0.25 s in the other direction
        // takes 0.125 off again.
        Play(fader, 0.5);
        Assert.Equal(0.25f, fader.Instance.Volume, 2);

        fader.Stop(2);
        Play(fader, 0.25);
        Assert.Equal(0.125f, fader.Instance.Volume, 2);
        // Turning round must not make the volume jump. From 0.125, 1.8 s at 0.5 per second would
        // lead to 1.025, so the volume has to stop at 1.
        fader.Play(2);
        Assert.Equal(0.125f, fader.Instance.Volume, 2);
        Play(fader, 1.8);
        Assert.Equal((SoundFaderState.Play, 1f), (fader.State, fader.Instance.Volume));

        fader.Stop(1);
        Play(fader, 1.1);
        Assert.Equal(SoundFaderState.Silent, fader.State);
        Assert.False(fader.IsPlaying);
    }

    /// <summary>
    /// Ticks the fader by hand after each frame, at sixty frames to the second; rounding keeps a
    /// product just above a whole number from adding a frame.
    /// </summary>
    static void Play(SoundFader fader, double seconds)
    {
        for (var i = 0; i < Math.Round(seconds * 60); i++)
        {
            PlayFrames(1);
            fader.Tick();
        }
    }

    [Fact]
    public void A_sound_of_three_parts_is_given_back_when_all_are_silent()
    {
        SoundSystem.AddEvents(new EventDescription { Path = "event:/Test", Seconds = 0.5f });
        var sound = new LoopedTripleSound(Controller, [new("event:/Test"), new("event:/Test"), new("event:/Test")], cleanUpMode: true);
        // Only the intro is started. Its 0.5 s are still running after 0.3 s and over after 0.7 s,
        // when the sound must have been released.
        sound.Intro!.Play(0);
        Controller.Follow(sound);
        GameLoop.Play(0.3);
        Assert.True(sound.IsActive);
        GameLoop.Play(0.4);
        Assert.True(sound.IsReleased);
        Assert.False(new LoopedTripleSound(Controller, [new(Menu)], true).IsActive);
    }
}
