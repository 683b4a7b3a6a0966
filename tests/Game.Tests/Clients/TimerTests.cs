using System.Threading;
using Game.Clients;
using static Game.Clients.PatiencePhase;
using static Game.Clients.PatienceTimer.RefillMode;

namespace Game.Tests.Clients;

public sealed class TimerTests : GameTest
{
    [Fact]
    public void A_countdown_ends_once_a_run()
    {
        var timer = new ObservableCountdownTimer(1);
        var ended = 0;
        timer.ObserveCompleted(includeDisposal: true).Subscribe(_ => ended++);
        timer.Tick(0.5);
        timer.SetPaused(true);
        timer.Tick(5);
        Assert.Equal(0.5, timer.Progress);
        timer.SetPaused(false);
        timer.Tick(0.75);
        timer.Tick(0.75);
        Assert.Equal((-0.25, 1), (timer.Remaining, ended));
        timer.Restart();
        timer.Expire();
        Assert.Equal(2, ended);
        timer.Dispose();
        Assert.Equal(2, ended);
    }

    [Fact]
    public void Disposing_a_running_countdown_counts_as_its_end_for_those_who_ask_for_it()
    {
        var cancel = new CancellationTokenSource();
        var timer = new ObservableCountdownTimer(1, cancel.Token);
        var (all, real) = (0, 0);
        timer.ObserveCompleted(includeDisposal: true).Subscribe(_ => all++);
        timer.ObserveCompleted().Subscribe(_ => real++);
        Assert.Contains(timer, CountdownTimer.All);
        cancel.Cancel();
        Assert.Equal((1, 0), (all, real));
        Assert.DoesNotContain(timer, CountdownTimer.All);
        timer.ObserveCompleted(includeDisposal: true).Subscribe(_ => all++);
        Assert.Equal(2, all);
        Assert.Equal("Disposed", Assert.Throws<InvalidOperationException>(() => timer.Tick(1)).Message);
    }

    [Theory]
    [InlineData(1, 20)]
    [InlineData(0.5f, 40)]
    public void Patience_falls_through_its_phases(float timeScale, int lasts)
    {
        var timer = new PatienceTimer(new(0, 0, 10, 5, 5));
        timer.SetTimeScale(timeScale);
        var told = new List<(int, object)>();
        var now = 0;
        timer.PhaseChanged += phase => told.Add((now, phase));
        timer.Expired += () => told.Add((now, "over"));
        Assert.Equal((PatiencePhase.Green, Yellow), (timer.Phase, timer.NextPhase));
        for (now = 1; now < 50; now++)
            timer.Tick(1);
        Assert.Equal([(lasts / 2, Yellow), (lasts * 3 / 4, Red), (lasts, "over")], told);
    }

    [Theory]
    [InlineData(Phase, 7, 10)]
    [InlineData(PatienceTimer.RefillMode.Green, 22, 22)]
    [InlineData(PatienceTimer.RefillMode.Green, 3, 20)]
    [InlineData(Full, 3, 24)]
    public void A_refill_leads_back_as_far_as_it_says(PatienceTimer.RefillMode mode, double left, double refilled)
    {
        var timer = new PatienceTimer(new(0, 4, 10, 5, 5));
        timer.Tick(24 - left);
        Assert.Equal(refilled > left, timer.CanGainFrom(mode));
        timer.Refill(mode);
        Assert.Equal(refilled, timer.Remaining);
    }

    [Fact]
    public void Endless_patience_stays_green()
    {
        var timer = new PatienceTimer(new(0, 0, 1, 1, 1));
        timer.SetInfinite();
        timer.Tick(1e9);
        Assert.Equal((PatiencePhase.Green, 1, true), (timer.Phase, timer.PhaseProgress, timer.IsRunning));

        // Somebody else's endless patience is not touched by what is written into this one.
        PatienceProfile.Infinite.WithBluePhase(5);
        Assert.Equal(0, PatienceProfile.Infinite[Blue]);
        Assert.False(PatienceProfile.Extend(PatienceProfile.Infinite, 5).Total > 0);
    }

    [Fact]
    public void Giving_up_goes_through_red()
    {
        var timer = new PatienceTimer(new(0, 0, 10, 5, 5));
        var told = "";
        timer.PhaseChanged += phase => told += phase;
        timer.Expired += () => told += ", over";
        timer.Expire();
        timer.Expire();
        Assert.Equal("Red, over", told);
    }

    [Fact]
    public void A_profile_is_stretched_in_proportion()
    {
        var profile = new PatienceProfile(0, 0, 10, 5, 5);
        var longer = PatienceProfile.Extend(profile, 10);
        Assert.Equal((15, 7.5, 30), (longer[PatiencePhase.Green], longer[Yellow], longer.Total));
        Assert.Equal(3, profile.WithPinkPhase(3)[Pink]);
        Assert.Equal(23, profile.Total);
    }
}
