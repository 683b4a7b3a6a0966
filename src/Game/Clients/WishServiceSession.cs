using System.Reactive.Disposables;
using Game.World;

namespace Game.Clients;

/// <summary>
/// The present wish of a guest in the hands of one station, with his patience. Completing it tells everybody how it went;
/// only disposing it lets the guest go on to his next wish.
/// </summary>
public sealed class WishServiceSession : IDisposable
{
    readonly CompositeDisposable _lifetime = [];
    readonly SerialDisposable _patience = new();
    CompositeDisposable? _ownedDisposables;

    internal WishServiceSession(Client client, IStation owner, Action<WishServiceSession> released)
    {
        Wish = client.CurrentWish ?? throw new InvalidOperationException($"The guest {client.Id} has no wish that {owner.Name} could serve");
        (Client, Owner, Wish.State) = (client, owner, WishStep.WishState.Process);
        _lifetime.Add(client.GameplayEvents.OnPatienceRefillRequest.AddListener(() => RefillPatience(PatienceTimer.RefillMode.Green)));
        _lifetime.Add(_patience);
        _lifetime.Add(Disposable.Create(() =>
        {
            released(this);
            (Wish, Owner, Client) = (null!, null!, null!);
        }));
    }

    // A disposed session has forgotten the next three.

    public IStation Owner { get; private set; }

    public WishStep Wish { get; private set; }

    public Client Client { get; private set; }

    public bool IsDisposed { get; private set; }

    /// <summary>
    /// Starts a timer for the wish from the profile, or from the wish's own when that has no length. Without any the guest waits for ever.
    /// </summary>
    /// <param name="onTimeout">Runs before the wish fails.</param>
    /// <param name="autoDispose">The guest goes on at once when his patience is over.</param>
    public void StartPatience(PatienceProfile profile, Action? onTimeout = null, bool autoDispose = true)
    {
        ThrowIfUnfit();
        if (!(profile.Total > 0))
            profile = Wish.Timeout;
        if (!(profile.Total > 0))
            return;
        var timer = new PatienceTimer(profile);
        Bind(timer, isOwn: true, onTimeout, autoDispose);
        Wish.ActiveTimer = timer;
        var timeScale = Client.TimeScale.Subscribe(timer.SetTimeScale);
        _patience.Disposable = Disposable.Create(() =>
        {
            timeScale.Dispose();
            timer.Dispose();
        });
    }

    /// <summary>Lets the wish run on a timer that stays the station's, as for guests who wait together.</summary>
    public void StartPatience(PatienceTimer timer, Action? onTimeout = null, bool autoDispose = true)
    {
        ThrowIfUnfit();
        if (timer == null)
            throw new ArgumentNullException(null, "Timer cannot be null");
        var expired = Bind(timer, isOwn: false, onTimeout, autoDispose);
        _patience.Disposable = Disposable.Create(() => timer.Expired -= expired);
    }

    Action Bind(PatienceTimer timer, bool isOwn, Action? onTimeout, bool autoDispose)
    {
        timer.Expired += Expire;
        (Wish.PatienceTimer, Wish.OwnsTimer) = (timer, isOwn);
        return Expire;

        void Expire()
        {
            onTimeout?.Invoke();
            // The station may have ended the service in its own way.
            if (!IsDisposed)
                Timeout(autoDispose);
        }
    }

    /// <summary>Says how it went. The guest stays until the session is disposed.</summary>
    public void Complete(WishStep.WishResult result)
    {
        ThrowIfDisposed();
        result.SetServiceInfo(new WishStep.ServiceInfo { Phase = Wish.PatienceTimer?.Phase });
        (Wish.Result, Wish.State) = (result, WishStep.WishState.Completed);
        TellEnd();
        _patience.Disposable = null;
    }

    public void CompleteAndRelease(WishStep.WishResult result)
    {
        Complete(result);
        Dispose();
    }

    /// <summary>The guest has waited too long.</summary>
    public void Timeout(bool autoDispose)
    {
        ThrowIfDisposed();
        Client.View.AnimateBubbleTimeout();
        Wish.TimeOut();
        TellEnd();
        if (autoDispose)
            Dispose();
    }

    void TellEnd() => Client.GameplayEvents.OnClientWishCompleted.Invoke(new(Client, Wish));

    public void RefillPatience(PatienceTimer.RefillMode mode)
    {
        ThrowIfDisposed();
        if (Wish.PatienceTimer is { IsRunning: true } timer)
            timer.Refill(mode);
    }

    /// <summary>Does not stop a timer that the station has lent.</summary>
    public void PausePatience() => SetPatiencePaused(true);

    public void ResumePatience() => SetPatiencePaused(false);

    void SetPatiencePaused(bool isPaused)
    {
        ThrowIfDisposed();
        if (Wish is { OwnsTimer: true, PatienceTimer: { IsDisposed: false } timer })
            timer.SetPaused(isPaused);
    }

    public void JumpPatienceToRed()
    {
        ThrowIfDisposed();
        if (Wish.PatienceTimer is { IsRunning: true } timer)
            timer.JumpToRed();
    }

    /// <summary>Disposed with the session.</summary>
    public void AddDisposable(IDisposable disposable)
    {
        ThrowIfDisposed();
        (_ownedDisposables ??= []).Add(disposable);
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        _ownedDisposables?.Dispose();
        _lifetime.Dispose();
    }

    void ThrowIfUnfit()
    {
        ThrowIfDisposed();
        if (Wish.PatienceTimer != null)
            throw new InvalidOperationException("Timeout timer already set");
    }

    void ThrowIfDisposed()
    {
        if (IsDisposed)
            throw new InvalidOperationException("Disposed");
    }
}
