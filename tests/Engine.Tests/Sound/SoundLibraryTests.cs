/*
 * Feeds small texts of instruments, effects and a score to the sound library and checks the
 * problems it reports and the audio it renders. Texts go in as pairs of file name and content, and
 * those names return in the reports and as the name of the song. One test reads the game's own
 * library instead and measures its effects.
 */
using System.Linq;
using Engine.Synthesis;

namespace Engine.Tests;

public sealed class SoundLibraryTests
{
    const string Instruments = "marimba : bar t60=1.2 parts=1:1:1,4:.3:.3\nbrush : noise d=.1 bp=2300:.5\n";
    const string Song = "song tempo=120\npart marimba as=tune\nchords A : F69\ntune T : C5/8\ngroove G : marimba x.......\n";

    static SoundLibrary Read(string instruments, string effects = "", string score = "") =>
        new([("instruments.txt", instruments), ("effects.txt", effects), .. score == "" ? Array.Empty<(string, string)>() : [("song.txt", score)]]);

    [Theory]
    [InlineData("marimba : baar t60=1", "", "", "instruments.txt(1): no sound model \"baar\"; near: \"bar\"")]
    [InlineData("\nmarimba : bar\n t6=1", "", "", "instruments.txt(2): no setting \"t6\"; near: \"t60\"")]
    [InlineData("marimba : bar eq=100:2", "", "", "instruments.txt(1): eq=100:2 should look like eq=hz:db:q,..")]
    [InlineData(Instruments, "// hands\npick : 0 marimbo G5 .1 .5", "", "effects.txt(2): no instrument \"marimbo\"; near: \"marimba\"")]
    [InlineData(Instruments, "pick : 0 marimba H5 .1 .5", "", "effects.txt(1): \"0 marimba H5 .1 .5\" should be: seconds instrument note length velocity")]
    [InlineData(Instruments, "pick lowd=-20 : 0 marimba G5 .1 .5", "", "effects.txt(1): no setting \"lowd\"; near: \"loud\"")]
    [InlineData(Instruments, "", Song + "play A G marimba=S", "song.txt(6): no tune \"S\"; near: \"T\"")]
    [InlineData(Instruments, "", Song + "tune U : C5/3 D5\nplay A G", "song.txt(6): a bar of tune U has 4 eighths: C5/3 D5")]
    [InlineData(Instruments, "", Song + "chords B : F7x\nplay A G", "song.txt(6): no chord \"F7x\"")]
    public void A_mistake_is_reported_with_file_line_and_a_way_out(string instruments, string effects, string score, string report)
    {
        var library = Read(instruments, effects, score);
        Assert.Equal(report, Assert.Single(library.Problems).ToString());
    }

    [Fact]
    public void A_sound_is_the_same_each_time_and_as_loud_as_its_author_asked()
    {
        const string effects = "pick loud=-25 : 0 marimba G5 .1 .5 | .05 brush - .1 .5";
        var first = Read(Instruments, effects).Render(new SoundName("pick"));
        // Rendered by a second library, so equal samples cannot come from a shared result, and the
        // noise of the brush has to repeat exactly.
        var second = Read(Instruments, effects).Render(new SoundName("pick"));
        Assert.Equal(first.Samples, second.Samples);
        Assert.Equal(-25, LoudnessMeter.Of(StereoWave.Of(first)).Loudest, 0.1);
    }

    [Fact]
    public void Every_effect_of_the_game_keeps_the_limits_of_good_sound()
    {
        var library = new SoundLibrary();
        var reports = library.Effects.Append("rush").AsParallel().Select(name => SoundReport.Of(library, name)).ToArray();
        Assert.NotEmpty(reports);
        Assert.Empty(reports.Where(report => report.Faults.Count > 0).Select(report => report.ToString()));
        // Set SOUNDS to a folder to have the reports written there as well.
        if (Environment.GetEnvironmentVariable("SOUNDS") is { } folder)
            SoundReport.Write(library, folder);
    }

    [Fact]
    public void The_band_plays_in_tune_with_its_score()
    {
        var library = Read(Instruments, "", Song + "play A G marimba=T");
        // One bar of four beats at tempo 120 lasts 4 / 2 = 2 seconds.
        Assert.Equal(4 * Acoustics.Rate / 2, library.Render(new SoundName("song")).Length);
        Assert.Equal(2, library.Length("song"), 0.001);
    }
}
