/*
 * Checks the platform overlay and the watch over the internet connection through their static
 * entry points. Events are collected in local lists, and time is played by hand with
 * GameLoop.Play, so answers that need time arrive inside the test.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Platform;

public sealed class PlatformTests : FrameworkTest
{
    [Fact]
    public void Whoever_asks_late_for_the_player_is_told_at_once()
    {
        var told = new List<string>();
        PlatformOverlay.PlayerLoaded.AddListener(() => told.Add("early"));
        Assert.True(PlatformOverlay.Overlay.Initialize());
        // Registered after loading is over, yet called during AddListener, as the list is compared
        // with no frame in between.
        PlatformOverlay.PlayerLoaded.AddListener(() => told.Add("late"));
        Assert.Equal(["early", "late"], told);

        var player = PlatformOverlay.Overlay.LocalPlayer;
        Assert.Equal(Environment.UserName, player.Name);
        player.State = 5;
        Assert.Equal(0, player.State);
        Assert.Contains(Logged, line => line.Text.Contains("IPS4Player>state: set not allowed!"));
        PlatformOverlay.Overlay.Shutdown();
        Assert.False(PlatformOverlay.Overlay.IsInitialized);
    }

    [Fact]
    public void A_lost_network_is_announced_once()
    {
        MainThread.Enter();
        var changes = new List<bool>();
        InternetAccessibilityService.OnChange += changes.Add;
        // Stands behind the collecting listener and throws; the change must still be reported once
        // and leave a single error.
        InternetAccessibilityService.OnChange += _ => throw new InvalidOperationException("deaf");
        Assert.True(InternetAccessibilityService.Available);
        InternetAccessibilityService.DisconnectHook = true;
        _ = InternetAccessibilityService.Instance;
        GameLoop.Play(6);
        Assert.False(InternetAccessibilityService.Available);
        Assert.Equal([false], changes);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_ping_without_time_or_without_a_probe_fails_at_once()
    {
        MainThread.Enter();
        var answers = new List<bool>();
        // Asked before Instance is touched, which is the case without a probe; the two below get
        // no time or an unusable address.
        InternetAccessibilityService.ManualPing(answers.Add, 1, "127.0.0.1");
        _ = InternetAccessibilityService.Instance;
        InternetAccessibilityService.ManualPing(answers.Add, 0, "127.0.0.1");
        InternetAccessibilityService.ManualPing(answers.Add, 0.5f, "no address");
        GameLoop.Play(0.6);
        Assert.Equal([false, false, false], answers);
    }
}
