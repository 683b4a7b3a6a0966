using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Game.Equipment;
using Game.World;

namespace Game.Clients;

/// <summary>
/// The body of a guest in the hands of one station, which walks him, seats him and says what he does. Disposing it
/// leaves him standing there for the next one.
/// </summary>
public sealed class ClientHandle : IDisposable
{
    readonly IStation _owner;
    readonly string _clientId;
    readonly ReactiveValue<ClientStateFlags> _state;
    readonly ReactiveValue<ClientConsumption?> _interaction;
    readonly Emitter<ClientEvent> _events;
    Client? _client;
    Action<ClientHandle>? _released;
    CompositeDisposable? _ownedDisposables;

    internal ClientHandle(Client client, IStation owner, ReactiveValue<ClientStateFlags> state,
        ReactiveValue<ClientConsumption?> interaction, Emitter<ClientEvent> events, Action<ClientHandle> released)
    {
        _client = client;
        _clientId = client.Id;
        _owner = owner;
        _state = state;
        _interaction = interaction;
        _events = events;
        _released = released;
        client.View.OnClick += TellClick;
    }

    /// <summary>Raised with the guest's id when his bubble is tapped.</summary>
    public event Action<string>? Clicked;

    public IStation Owner => _owner;

    public bool IsDisposed { get; private set; }

    public Vector3 Position => View.Transform.Position;

    /// <inheritdoc cref="ClientView.OverHead"/>
    public Vector3 OverHead => View.OverHead;

    /// <summary>Width of the guest's footprint; 0 once the handle is disposed.</summary>
    public float Size => _client?.GetSize ?? 0;

    public bool HaveCandy => _client is { HaveCandy: true };

    ClientView View => (_client ?? throw new InvalidOperationException("Disposed")).View;

    /// <summary>Lets the guest walk to a place and turn to its side. Then the station is told, within its own step.</summary>
    public void MoveTo(PlacementSlotPoint target, Action<ClientHandle>? onArrived = null) =>
        MoveTo(target.Position, target.Side, onArrived);

    public void MoveTo(Vector3 target, Action<ClientHandle>? onArrived = null) => MoveTo(target, null, onArrived);

    void MoveTo(Vector3 target, LookDirection? side, Action<ClientHandle>? onArrived) =>
        View.Move(target, () => Arrive(side, onArrived));

    void Arrive(LookDirection? side, Action<ClientHandle>? onArrived)
    {
        if (IsDisposed)
            return;
        if (side != null)
            SetLookDirection(side.Value);
        if (onArrived == null)
            return;
        _owner.Scheduler.Schedule(() =>
        {
            if (!IsDisposed)
                onArrived(this);
        });
    }

    /// <inheritdoc cref="ClientView.Ahead"/>
    public void StayBehind(ClientHandle? ahead) => View.Ahead = ahead?._client?.View;

    public void SetLookDirection(LookDirection direction) => View.SetLookDirection(direction);

    /// <summary>Puts the guest somewhere, and he cannot walk until <see cref="ReleasePositionControl"/>.</summary>
    public void OverridePosition(Vector3 position) => View.OverridePosition(position);

    public void ReleasePositionControl() => View.ReleasePositionControl();

    public void StopMotion(bool isStopped) => View.StopMotion(isStopped);

    /// <inheritdoc cref="ClientView.SetQueueIndex"/>
    public void SetQueueIndex(int index) => View.SetQueueIndex(index);

    /// <inheritdoc cref="ClientView.AllowSelfBubbles"/>
    public void AllowSelfBubbles(bool isAllowed) => View.AllowSelfBubbles(isAllowed);

    public void AnimateClick() => View.AnimateClick();

    public void SetStateFlag(ClientStateFlags flags, bool isOn)
    {
        ThrowIfDisposed();
        _state.Value = isOn ? _state.Value | flags : _state.Value & ~flags;
    }

    public void SetState(ClientStateFlags state)
    {
        ThrowIfDisposed();
        _state.Value = state;
    }

    public void SetInteraction(ClientConsumption? interaction)
    {
        ThrowIfDisposed();
        _interaction.Value = interaction;
    }

    public void RaiseEvent(ClientEvent clientEvent)
    {
        ThrowIfDisposed();
        _events.OnNext(clientEvent);
    }

    /// <summary>Tells the handle once, after so many seconds of play and within the station's own step.</summary>
    public IObservable<ClientHandle> Wait(double seconds)
    {
        ThrowIfDisposed("Disposed!");
        var timer = new ObservableCountdownTimer(seconds);
        var over = new Emitter<ClientHandle>();
        timer.ObserveCompleted(_owner.Scheduler).Subscribe(_ =>
        {
            if (IsDisposed)
                return;
            over.OnNext(this);
            over.OnCompleted();
        });
        AddDisposable(timer);
        return over;
    }

    /// <summary>Lets something end with the station's hold on the guest.</summary>
    public void AddDisposable(IDisposable disposable)
    {
        ThrowIfDisposed("Disposed!");
        _ownedDisposables ??= [];
        _ownedDisposables.Add(disposable);
    }

    /// <inheritdoc cref="Client.GiveCandy"/>
    public void GiveCandy(Action onDone, bool instant) => _client?.GiveCandy(onDone, instant);

    public void ApplyFreezeEffect(IFreezeEffect effect) => _client?.ApplyFreezeEffect(effect);

    public void Dispose()
    {
        if (IsDisposed)
            return;
        _ownedDisposables?.Dispose();
        SetState(ClientStateFlags.None);
        var view = View;
        if (view.IsAlive())
        {
            AllowSelfBubbles(true);
            StayBehind(null);
            ReleasePositionControl();
        }
        IsDisposed = true;
        _released?.Invoke(this);
        view.OnClick -= TellClick;
        _client = null;
        _released = null;
        Clicked = null;
    }

    void TellClick(string? id) => Clicked?.Invoke(_clientId);

    void ThrowIfDisposed(string message = "Disposed")
    {
        if (IsDisposed)
            throw new InvalidOperationException(message);
    }
}
