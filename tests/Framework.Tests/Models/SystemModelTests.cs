/*
 * Runs SystemModel inside a started game and checks that its settings reach the sound buses, the
 * disk and the next start. Start launches the game with FirstState, plays ten frames and hands out
 * the model of that run. Restart ends the run within the same process; Start must follow before a
 * model is asked for again. Buses, Preferences and Texts are shared by the whole process, so the
 * tests compare them before and after.
 */
using Engine;
using GameModels;
using SVCore;

namespace Framework.Tests.Models;

public sealed class SystemModelTests : GameTest
{
    sealed class FirstState : BaseState, IStartState
    {
        public Task StartGameAsync()
        {
            // The models wait for this event before they start, so the first state has to raise
            // it.
            CoreHub.Events.OnGameEngineInitialize.Invoke();
            return Task.CompletedTask;
        }
    }

    SystemModel Start()
    {
        StartGame(typeof(FirstState));
        PlayFrames(10);
        return CoreHub.Models.Get<SystemModel>();
    }

    /// <summary>
    /// Quitting comes first, while the running game can still store its settings. Preferences are
    /// then read from disk, and Logged is attached to the log again so that errors of the second
    /// run are seen too.
    /// </summary>
    void Restart()
    {
        App.Quit();
        GameLoop.Reset();
        Preferences.Reload();
        Log.Written += Logged.Add;
    }

    /// <summary>
    /// Looked up at each read, so after a restart no bus kept from the earlier run is asked.
    /// </summary>
    static Bus Music => SoundSystem.GetBus("bus:/Music");

    static Bus Sound => SoundSystem.GetBus("bus:/Sound");

    [Fact]
    public void Settings_survive_a_restart()
    {
        var before = Start();
        before.MusicVolume.Value = 0.25f;
        before.SoundVolume.Value = 0.5f;
        before.ToggleSound();
        // Muting leaves the volume alone: the sound bus is muted and still stands at 0.5.
        Assert.Equal((0.25f, 0.5f, true, false), (Music.Volume, Sound.Volume, Sound.IsMuted, Music.IsMuted));
        var id = before.InstallationId.Value;
        Assert.Equal(36, id.Length);

        Restart();
        // Between the runs the volume is back at 1, so the 0.25 found later must come from the
        // stored settings.
        Assert.Equal(1, Music.Volume);
        var after = Start();

        Assert.Equal((0.25f, 0.5f, true, false), (Music.Volume, Sound.Volume, Sound.IsMuted, Music.IsMuted));
        Assert.Equal((id, 0.25f, true), (after.InstallationId.Value, after.MusicVolume.Value, after.SoundOff.Value));
        Assert.Empty(Errors);
    }

    /// <summary>The system may end the game untold, for example when the player logs off.</summary>
    [Fact]
    public void Settings_are_on_the_disk_a_second_after_the_last_change()
    {
        var model = Start();
        // Lets any saving caused by the start itself run out before the changes are timed.
        GameLoop.Play(2);
        foreach (var volume in (float[])[0.75f, 0.5f, 0.25f])
        {
            model.SoundVolume.Value = volume;
            // Each change comes 0.9 seconds after the one before and puts the saving off again. At
            // the check 0.9 seconds have passed since the last change and the disk still says 1;
            // another 0.2 make it 1.1, and 0.25 is there.
            GameLoop.Play(0.9);
        }
        Assert.Equal(1, VolumeOnDisk());
        GameLoop.Play(0.2);
        Assert.Equal(0.25f, VolumeOnDisk());
    }

    /// <summary>What the next start would read.</summary>
    static float VolumeOnDisk()
    {
        Preferences.Reload();
        // A model of its own, outside the manager, so the running one is not touched by the load.
        var model = new SystemModel();
        model.Load();
        return model.SoundVolume;
    }

    [Fact]
    public void The_chosen_language_is_spoken_from_the_next_start_on()
    {
        // The list of languages must exist before the game starts. The first one, English, is in
        // use until another is chosen.
        WriteText("texts/languages.tsv", "key\tname\nen\tEnglish\nde\tDeutsch\n");
        Start();
        Assert.Equal("en", Texts.Selected.Code);
        Texts.Select("de");
        Restart();
        Start();
        Assert.Equal("de", Texts.Selected.Code);
    }

    [Fact]
    public void Others_mute_for_a_while_whatever_the_player_has_set()
    {
        var model = Start();
        SystemModel.SetMusicMuted(this, true);
        Assert.True(Music.IsMuted);
        // The player's choice and the muting by others are kept apart, and either one silences the
        // bus. Lifting the foreign muting therefore leaves it silent until the player switches the
        // music on again.
        model.ToggleMusic();
        SystemModel.SetMusicMuted(this, false);
        Assert.True(Music.IsMuted);
        model.ToggleMusic();
        Assert.False(Music.IsMuted);
    }

    [Fact]
    public void What_is_stored_has_its_names_and_may_be_incomplete()
    {
        // The key is the full name of the type and the entries are the names of its members, so
        // renaming either would lose what players have stored.
        Preferences.Set("GameModels.SystemModel", """{"SoundOff":{"Value":true},"Unknown":1}""");
        var model = Start();
        Assert.Equal((true, 1f, ""), (model.SoundOff.Value, model.MusicVolume.Value, model.LanguageCode.Value));
        model.InstallationId.Value = "me";
        Assert.DoesNotContain("me", Preferences.GetText("GameModels.SystemModel"));
        // A change is not written at once, but a pause of the app stores it without waiting.
        App.RaisePaused(true);
        Assert.Equal("""{"FirstLaunchDone":{"Value":false},"LanguageCode":{"Value":""},"InstallationId":{"Value":"me"},"MusicVolume":{"Value":1.0},"SoundVolume":{"Value":1.0},"SoundOff":{"Value":true},"MusicOff":{"Value":false},"VibrationOff":{"Value":false}}""",
            Preferences.GetText("GameModels.SystemModel"));
    }

    [Fact]
    public void A_reset_gives_back_the_defaults()
    {
        var model = Start();
        model.MusicVolume.Value = 0;
        ((IModelControl)model).Reset();
        // The reset has to reach the bus as well, not just the model.
        Assert.Equal((1f, 1f), (model.MusicVolume.Value, Music.Volume));
    }
}
