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
    readonly Action<WishServiceSession> _released;
    CompositeDisposable? _ownedDisposables;

    internal WishServiceSession(Client client, IStation owner, Action<WishServiceSession> released)
    {
        Wish = client.CurrentWish
            ?? throw new InvalidOperationException($"The guest {client.Id} has no wish that {owner.Name} could serve");
        Wish.State = WishStep.WishState.Process;
        Client = client;
        Owner = owner;
        _released = released;
        _lifetime.Add(client.GameplayEvents.OnPatienceRefillRequest.AddListener(() => RefillPatience(PatienceTimer.RefillMode.Green)));
        _lifetime.Add(_patience);
    }

    /// <summary>The station that serves the wish; null once the session is disposed.</summary>
    public IStation Owner { get; private set; }

    /// <summary>The wish that is served; null once the session is disposed.</summary>
    public WishStep Wish { get; private set; }

    /// <summary>The guest who is served; null once the session is disposed.</summary>
    public Client Client { get; private set; }

    public bool IsDisposed { get; private set; }

    /// <summary>
    /// Lets the guest lose his patience as the profile says, or as the wish itself says when that has no length. When neither has, he
    /// waits for ever.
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
        Wish.PatienceTimer = timer;
        Wish.OwnsTimer = isOwn;
        return Expire;

        void Expire()
        {
            onTimeout?.Invoke();
            // The station may have ended the service in its own way.
            if (!IsDisposed)
                Timeout(autoDispose);
        }
    }

    /// <summary>Ends the service and says how it went. The guest stays until the session is disposed.</summary>
    public void Complete(WishStep.WishResult result)
    {
        ThrowIfDisposed();
        result.SetServiceInfo(new WishStep.ServiceInfo { Phase = Wish.PatienceTimer?.Phase });
        Wish.Result = result;
        Wish.State = WishStep.WishState.Completed;
        TellEnd();
        _patience.Disposable = null;
    }

    public void CompleteAndRelease(WishStep.WishResult result)
    {
        Complete(result);
        Dispose();
    }

    /// <summary>Lets the wish fail because the guest has waited too long.</summary>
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

    /// <summary>Stops the guest's own timer, but none that the station has lent.</summary>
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

    /// <summary>Lets something end with the service of the wish.</summary>
    public void AddDisposable(IDisposable disposable)
    {
        ThrowIfDisposed();
        _ownedDisposables ??= [];
        _ownedDisposables.Add(disposable);
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        _ownedDisposables?.Dispose();
        _lifetime.Dispose();
        _released(this);
        Wish = null!;
        Owner = null!;
        Client = null!;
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
