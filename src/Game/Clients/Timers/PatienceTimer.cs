namespace Game.Clients;

/// <summary>The patience of one guest for one wish. It falls through its phases, and a wish fails when nothing is left.</summary>
public sealed class PatienceTimer : CountdownTimer
{
    /// <summary>How much patience a refill gives back.</summary>
    public enum RefillMode
    {
        Full = 0,

        /// <summary>The present phase of patience begins anew.</summary>
        Phase = 1,

        /// <summary>The green phase begins anew. Who is still in the pink one before it keeps that.</summary>
        Green = 2,
    }

    public PatienceTimer(PatienceProfile profile) : base(profile.Total)
    {
        Profile = profile;
        Phase = FindPhase(PatiencePhase.Pink, PatiencePhase.Green);
        NextPhase = FindPhase(Phase + 1, PatiencePhase.Red);
    }

    public event Action<PatiencePhase>? PhaseChanged;

    public event Action? Expired;

    /// <summary>How much of the present phase is left: 1 when it has just begun. 0 until the first step.</summary>
    public double PhaseProgress { get; private set; }

    public PatiencePhase Phase { get; private set; }

    /// <summary>The next phase that has a length; red when there is none.</summary>
    public PatiencePhase NextPhase { get; private set; }

    public PatienceProfile Profile { get; private set; }

    /// <summary>How fast the guest's time goes; 1 is normal.</summary>
    public float TimeScale { get; private set; } = 1;

    public override void Tick(double seconds)
    {
        ThrowIfDisposed();
        if (!IsRunning)
            return;
        var phase = PatiencePhase.Green;
        if (double.IsPositiveInfinity(Remaining))
            PhaseProgress = 1;
        else
        {
            Remaining = Math.Max(0, Remaining - TimeScale * seconds);
            phase = PhaseAt(Remaining);
            PhaseProgress = Math.Clamp((Remaining - Profile.From(phase + 1)) / Profile[phase], 0, 1);
        }
        if (phase != Phase)
            ChangePhase(phase, FindPhase(phase + 1, PatiencePhase.Red));
        if (Remaining == 0)
            Expired?.Invoke();
    }

    public override void Expire()
    {
        ThrowIfDisposed();
        if (IsExpired)
            return;
        Remaining = 0;
        PhaseProgress = 0;
        if (Phase != PatiencePhase.Red)
            ChangePhase(PatiencePhase.Red, PatiencePhase.Red);
        Expired?.Invoke();
    }

    /// <summary>Gives patience back, and lets a paused or expired timer run again. The phase follows with the next step.</summary>
    public void Refill(RefillMode mode)
    {
        ThrowIfDisposed();
        Duration = Profile.Total;
        Remaining = AfterRefill(mode);
        SetPaused(false);
    }

    /// <summary>Lets the guest wait for at least so many seconds more. The phase follows with the next step.</summary>
    public void GrantAtLeast(double seconds)
    {
        ThrowIfDisposed();
        if (IsRunning)
            Remaining = Math.Max(Remaining, seconds);
    }

    /// <summary>True when the timer runs and a refill would give the guest more time than he has.</summary>
    public bool CanGainFrom(RefillMode mode) => IsRunning && AfterRefill(mode) > Remaining;

    double AfterRefill(RefillMode mode) => mode switch
    {
        RefillMode.Full => Profile.Total,
        RefillMode.Phase => Profile.From(PhaseAt(Remaining)),
        _ => Math.Max(Remaining, Profile.From(PatiencePhase.Green)),
    };

    /// <summary>Takes all patience but that of the red phase. The phase follows with the next step.</summary>
    public void JumpToRed()
    {
        ThrowIfDisposed();
        if (Phase != PatiencePhase.Red)
            Remaining = Profile[PatiencePhase.Red];
    }

    public void SetTimeScale(float scale)
    {
        ThrowIfDisposed();
        TimeScale = scale;
    }

    public override void SetInfinite()
    {
        ThrowIfDisposed();
        Profile = PatienceProfile.Infinite;
        Remaining = double.PositiveInfinity;
    }

    public override void Dispose()
    {
        base.Dispose();
        IsDisposed = true;
        PhaseChanged = null;
        Expired = null;
    }

    void ChangePhase(PatiencePhase phase, PatiencePhase next)
    {
        Phase = phase;
        NextPhase = next;
        PhaseChanged?.Invoke(phase);
    }

    /// <summary>
    /// The phase in which so many seconds are left. A phase that ends exactly now is over, and more time than the whole profile has
    /// counts as green.
    /// </summary>
    PatiencePhase PhaseAt(double remaining)
    {
        for (var phase = PatiencePhase.Red; phase >= PatiencePhase.Pink; phase--)
        {
            remaining -= Profile[phase];
            if (remaining <= 0)
                return phase;
        }
        return PatiencePhase.Green;
    }

    PatiencePhase FindPhase(PatiencePhase first, PatiencePhase otherwise)
    {
        for (var phase = first; phase <= PatiencePhase.Red; phase++)
            if (Profile[phase] > 0)
                return phase;
        return otherwise;
    }
}
