using System.Linq;
using Engine;
using SVCore;

namespace Framework.Tests.Ui;

public class LoadingScreenTests : FrameworkTest
{
    readonly LoadingScreen _screen;

    public LoadingScreenTests() => _screen = Assets.Template("templates/framework/loading")!.Copy().Get<LoadingScreen>()!;

    float Fill => _screen.GetInChildren<SlicedFilledImage>(includeInactive: true)!.FillAmount;

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.125f, 12)]
    [InlineData(0.375f, 38)]
    [InlineData(1, 99)]
    public void Work_is_never_shown_as_not_begun_or_as_done(float phase, int percent) => Assert.Equal(percent, LoadingScreen.CalculatePercent(phase));

    [Theory]
    [InlineData(2_500_000, 1_500_000, "1.5Mb of 2.5Mb")]
    [InlineData(900_000, 500_000, "500kb of 900kb")]
    [InlineData(900_000, 999, "0kb of 900kb")]
    [InlineData(1_000_000, 0, "0kb of 1000kb")]
    [InlineData(1_000_001, 0, "0.0Mb of 1.0Mb")]
    public void A_download_is_counted_in_one_unit(long total, long done, string text)
    {
        _screen.Activate(0);
        _screen.SetDownloadState(total, done);
        PlayFrames(1);
        Assert.Equal(text, _screen.DownloadStatus!.Content);
        _screen.SetDownloadState(0, 0);
        PlayFrames(1);
        Assert.Equal("1%", _screen.DownloadStatus.Content);
    }

    [Fact]
    public void The_picture_moves_towards_the_progress_and_jumps_back_with_it()
    {
        Assert.False(_screen.IsActive);
        _screen.Activate(0).SetVersion("1.2 / 3");
        _screen.SetPhase(0.8f, skipAnimation: false);
        PlayFrames(10);
        Assert.InRange(Fill, 0.1f, 0.7f);
        PlayFrames(90);
        Assert.Equal(0.8f, Fill, 0.02f);
        _screen.SetPhase(0.2f, skipAnimation: false);
        PlayFrames(1);
        Assert.Equal("20%", _screen.DownloadStatus!.Content);
        _screen.SetPhase(1, skipAnimation: true);
        Assert.Equal(("99%", "1.2 / 3"), (_screen.DownloadStatus.Content, _screen.Version!.Content));
    }

    [Fact]
    public void The_screen_closes_by_itself_and_can_be_shown_again()
    {
        _screen.Deactivate(1);
        for (var i = 0; i < 2; i++)
        {
            _screen.Activate(0);
            PlayFrames(5);
            Assert.Equal(1, _screen.Get<CanvasGroup>()!.Alpha);
            _screen.Deactivate(1);
            PlayFrames(20);
            Assert.Equal((true, "100%"), (_screen.IsActive, _screen.DownloadStatus!.Content));
            PlayFrames(60);
            Assert.False(_screen.IsActive);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Tips_come_go_and_are_not_repeated_at_once()
    {
        _screen.Activate(0);
        var seen = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            GameLoop.Play(0.25);
            Assert.InRange(_screen.Description!.Color.A, 0.3f, 0.7f);
            GameLoop.Play(1);
            Assert.Equal(1, _screen.Description.Color.A);
            seen.Add(_screen.Description.Content);
            GameLoop.Play(6);
            Assert.Equal(0, _screen.Description.Color.A);
            GameLoop.Play(0.75);
        }
        Assert.All(seen.Zip(seen.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.DoesNotContain("", seen);
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        _screen.Activate(0.5f);
        GameLoop.Play(2);
        Assert.Equal(0, AllocatedBytes(() => PlayFrames(10)));
    }
}
