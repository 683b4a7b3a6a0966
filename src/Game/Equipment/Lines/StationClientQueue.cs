using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Level;

namespace Game.Equipment;

/// <summary>
/// The line of guests at a station. Guests walk to its end, close up when one leaves, and stand closer when it grows long. It
/// says who is served; the station owns the guests and decides when they go.
/// </summary>
public sealed class StationClientQueue : IDisposable
{
    const float GroupSpacing = 0.05f, Spacing = 0.2f;   // world units between two neighbours
    const int LooseCount = 3;                           // so many guests need not stand closer
    const float Tightening = 0.05f, Tightest = 0.7f;

    readonly ReactiveList<QueuedClient> _queue = [], _approaching = [];
    readonly ReactiveValue<QueuedClient?> _current = new();
    readonly CompositeDisposable _disposables = [];
    IScheduler? _scheduler;
    Func<WishStep?, bool> _isTeleported = static _ => false;
    Func<float, PlacementSlotPoint> _positionAt = static _ => new(Vector3.Zero, FacingSide.Left);
    Action<QueuedClient>? _onArrived, _onHeadArrived, _onClientTapped;

    /// <summary>Guests who stand in line, the first in front.</summary>
    public IReadOnlyList<QueuedClient> Queue => _queue;

    /// <summary>Guests who walk to the line.</summary>
    public IReadOnlyList<QueuedClient> Approaching => _approaching;

    /// <summary>The first guest in line whose wish is being served; none when there is nobody to serve.</summary>
    public IReadOnlyReactiveValue<QueuedClient?> Current => _current;

    /// <summary>Moves everything that follows from a change into the steps of the station. Without one it happens at once.</summary>
    public StationClientQueue WithScheduler(IScheduler scheduler)
    {
        _scheduler = scheduler;
        return this;
    }

    /// <param name="positionAt">The place at a distance from the start of the line.</param>
    public StationClientQueue WithPositions(Func<float, PlacementSlotPoint> positionAt)
    {
        _positionAt = positionAt;
        return this;
    }

    /// <param name="action">Hears of everybody who joins the line.</param>
    public StationClientQueue OnArrived(Action<QueuedClient> action)
    {
        _onArrived = action;
        return this;
    }

    /// <param name="action">Hears of whoever stands in front, again with every change of the line.</param>
    public StationClientQueue OnHeadArrived(Action<QueuedClient> action)
    {
        _onHeadArrived = action;
        return this;
    }

    public StationClientQueue OnClientTapped(Action<QueuedClient> action)
    {
        _onClientTapped = action;
        return this;
    }

    /// <param name="isTeleported">Whether a guest with this wish stands in his place at once instead of walking there.</param>
    public StationClientQueue WithTeleportFilter(Func<WishStep?, bool> isTeleported)
    {
        _isTeleported = isTeleported;
        return this;
    }

    /// <summary>Begins to move guests, once all of the above is set.</summary>
    public void Start()
    {
        _disposables.Add(_queue.Replaced
            .Select(static _ => 0)
            .Merge(_queue.CountValue.Skip(1))
            .DeliverOn(_scheduler)
            .Subscribe(_ => LayOut()));
        _disposables.Add(_approaching.Added.DeliverOn(_scheduler).Subscribe(newcomer =>
        {
            if (!_approaching.Contains(newcomer.Value))
                return;
            SendToEnd(newcomer.Value);
            LetWalkApart();
        }));
    }

    public void Enqueue(QueuedClient client) => _approaching.Add(client);

    /// <summary>Finds a guest, first in line and then among those who walk to it.</summary>
    public QueuedClient? Find(string clientId) => Find(_queue, clientId) ?? Find(_approaching, clientId);

    static QueuedClient? Find(ReactiveList<QueuedClient> clients, string clientId)
    {
        for (var i = 0; i < clients.Count; i++)   // a loop over the list itself would allocate, and some stations ask in every step
            if (clients[i].ClientId == clientId)
                return clients[i];
        return null;
    }

    public void Remove(QueuedClient client)
    {
        _approaching.Remove(client);
        _queue.Remove(client);
        ForgetPlace(client);
    }

    public void RemoveById(string clientId)
    {
        if ((Find(_approaching, clientId) ?? Find(_queue, clientId)) is { } client)
            Remove(client);
    }

    public void RemoveAt(int index) => RemoveAt(_queue, index);

    public void RemoveApproachingAt(int index) => RemoveAt(_approaching, index);

    static void RemoveAt(ReactiveList<QueuedClient> clients, int index)
    {
        var client = clients[index];
        clients.RemoveAt(index);
        ForgetPlace(client);
    }

    static void ForgetPlace(QueuedClient client)
    {
        if (!client.ViewToken.IsDisposed)
            client.ViewToken.SetQueueIndex(0);
    }

    public PlacementSlotPoint PositionAt(float distance) => _positionAt(distance);

    public bool IsTeleported(WishStep? wish) => _isTeleported(wish);

    /// <summary>Finds out anew who is served. Stations call it whenever a service begins or ends.</summary>
    public void RefreshCurrent()
    {
        QueuedClient? current = null;
        for (var i = 0; i < _queue.Count; i++)
        {
            var client = _queue[i];
            if (!client.ViewToken.IsDisposed)
                client.ViewToken.SetQueueIndex(i);
            if (current == null && client.WishToken is { IsDisposed: false, Wish.State: WishStep.WishState.Process })
                current = client;
        }
        _current.Value = current;
    }

    /// <summary>Sends everybody in line to his place, and those who come to its end.</summary>
    void LayOut()
    {
        var distance = 0f;
        var factor = Compression(_queue.Count);
        for (var i = 0; i < _queue.Count; i++)
        {
            if (i > 0)
                distance += Gap(_queue[i], _queue[i - 1]) + (_queue[i - 1].ViewToken.Size + _queue[i].ViewToken.Size) / 2;
            Send(_queue[i], distance * factor, i == 0 ? _onHeadArrived : null);
        }
        for (var i = _approaching.Count - 1; i >= 0; i--)
            if (i < _approaching.Count)
                Send(_approaching[i], EndFor(_approaching[i]), Join);
        LetWalkApart();
        RefreshCurrent();
    }

    /// <summary>Lets each who comes stay behind the one who has set out before him, so that friends do not walk as one.</summary>
    void LetWalkApart()
    {
        for (var i = 0; i < _approaching.Count; i++)
            if (!_approaching[i].ViewToken.IsDisposed)
                _approaching[i].ViewToken.StayBehind(i == 0 ? null : _approaching[i - 1].ViewToken);
    }

    void SendToEnd(QueuedClient newcomer) => Send(newcomer, _queue.Count == 0 ? 0 : EndFor(newcomer), Join);

    /// <summary>Finds the end of the line. All who come aim at it; when one has joined, the others are sent on.</summary>
    float EndFor(QueuedClient newcomer)
    {
        var length = _queue.Count == 0 ? 0 : Length() + Gap(newcomer, _queue[^1]);
        return (length + newcomer.ViewToken.Size / 2) * Compression(_queue.Count + 1);
    }

    /// <summary>Measures the line from its start to behind the last guest, while nobody stands closer than he likes.</summary>
    float Length()
    {
        var length = _queue[0].ViewToken.Size / 2;
        for (var i = 1; i < _queue.Count; i++)
            length += Gap(_queue[i], _queue[i - 1]) + _queue[i].ViewToken.Size;
        return length;
    }

    static float Compression(int count) => Math.Max(Tightest, 1 - Tightening * Math.Max(0, count - LooseCount));

    static float Gap(QueuedClient behind, QueuedClient ahead) => behind.IsInGroupOf(ahead) ? GroupSpacing : Spacing;

    void Send(QueuedClient client, float distance, Action<QueuedClient>? onArrived)
    {
        if (client.ViewToken.IsDisposed)
            return;
        client.ViewToken.MoveTo(_positionAt(distance), onArrived == null ? null : _ => onArrived(client));
        if (_isTeleported(client.WishToken is { IsDisposed: false } service ? service.Wish : null))
            client.ViewToken.StopMotion(true);
    }

    void Join(QueuedClient client)
    {
        // The guest may have been sent twice before he came.
        if (!_approaching.Contains(client))
            return;
        _onArrived?.Invoke(client);
        _approaching.Remove(client);
        client.ViewToken.StayBehind(null);
        _queue.Add(client);
        client.ViewToken.Clicked += Tap;
        Disposable.Create(RefreshCurrent).AddTo(client.ViewToken);
    }

    void Tap(string clientId)
    {
        if (_onClientTapped != null && Find(_queue, clientId) is { } client)
            _onClientTapped(client);
    }

    public void Dispose()
    {
        _disposables.Dispose();
        _queue.Clear();
        _approaching.Clear();
    }
}
