using System.Reactive.Disposables;
using SVCore;
using Varnholt.Tools;

namespace Services.Network;

/// <summary>
/// Decides when each command starts: some at once, the others one after another and only while the player is signed in.
/// Every command gets exactly one result.
/// </summary>
public sealed class CommandQueue : TypedFacadeNode<CommandQueue>
{
    [InjectMark] readonly ITransport _transport = null!;
    [InjectMark] readonly NetworkService _network = null!;

    readonly List<QueueEntry> _immediate = [];
    readonly LinkedList<QueueEntry> _ordered = new();
    QueueEntry? _current;

    /// <param name="headers">The headers of the request, which are read when the command starts.</param>
    /// <returns>Disposing it cancels a command that waits, and gives up one that is on its way.</returns>
    public IDisposable Enqueue<T>(BaseCommand<T> command, IEnumerable<KeyValuePair<string, string>> headers, StatusCallback? progress,
        Action<TransportResult<T>> callback) where T : class
    {
        var entry = new QueueEntry<T>(this, command, headers, progress, callback);
        if (command.QueuePolicy == QueuePolicyEnum.ExecuteImmediate)
            _immediate.Add(entry);
        else
            _ordered.AddLast(entry);
        return Disposable.Create(() => Remove(entry));
    }

    /// <summary>Lets a command start before all others that wait.</summary>
    /// <inheritdoc cref="Enqueue"/>
    public IDisposable EnqueueFirst<T>(BaseCommand<T> command, IEnumerable<KeyValuePair<string, string>> headers,
        Action<TransportResult<T>> callback) where T : class
    {
        var entry = new QueueEntry<T>(this, command, headers, null, callback);
        _ordered.AddFirst(entry);
        return Disposable.Create(() => Remove(entry));
    }

    /// <summary>Cancels all commands that wait for the player to be signed in.</summary>
    public void DropPending()
    {
        foreach (var entry in (QueueEntry[])[.. _ordered, .. _immediate.FindAll(static entry => !entry.NeedsNoAuth)])
            Remove(entry);
    }

    public override void Tick(float delta, float unscaledDelta)
    {
        var isSignedIn = _network.State.Value == NetworkState.Authenticated;
        for (var i = _immediate.Count - 1; i >= 0; i--)
        {
            // A command that fails to start can cancel others.
            if (i >= _immediate.Count || !(isSignedIn || _immediate[i].NeedsNoAuth))
                continue;
            var entry = _immediate[i];
            _immediate.RemoveAt(i);
            Start(entry);
        }
        if (!isSignedIn || _current != null || _ordered.First is not { } first)
            return;
        _ordered.RemoveFirst();
        _current = first.Value;
        Start(first.Value);
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var entry in (QueueEntry[])[.. _ordered, .. _immediate])
            Remove(entry);
        _current?.Dispose();
    }

    protected override void OnConstruct() => RegisterInParent(this);

    static void Start(QueueEntry entry)
    {
        try
        {
            entry.Start();
        }
        catch (Exception error)
        {
            var message = $"[Network] Exception in command queue. Current command '{entry.CommandType.Name}'";
            Prod.LogException(new InvalidOperationException(message, error));
            entry.Dispose();
        }
    }

    void Remove(QueueEntry entry)
    {
        _immediate.Remove(entry);
        _ordered.Remove(entry);
        entry.Dispose();
    }

    void Release(QueueEntry entry)
    {
        if (_current == entry)
            _current = null;
    }

    abstract class QueueEntry(BaseCommand command) : IDisposable
    {
        public Type CommandType { get; } = command.GetType();

        public bool NeedsNoAuth { get; } = command.AuthPolicy == AuthPolicyEnum.NoAuth;

        public abstract void Start();

        public abstract void Dispose();
    }

    sealed class QueueEntry<T>(CommandQueue queue, BaseCommand<T> command, IEnumerable<KeyValuePair<string, string>> headers,
        StatusCallback? progress, Action<TransportResult<T>> callback) : QueueEntry(command) where T : class
    {
        IDisposable? _request;
        bool _isOver;

        public override void Start()
        {
            if (!queue._network.TryGetServiceUrl(command.Service, out var address))
            {
                Dispose();
                return;
            }
            var request = command.CreateHttpRequest(address);
            request.Headers = [.. headers];
            _request = queue._transport.Send<T>(request, progress, Finish, error => Finish(new(HttpStatus.ServerError, null, null, error)));
        }

        public override void Dispose()
        {
            if (_isOver)
                return;
            if (_request == null)
            {
                Finish(new(HttpStatus.PreconditionFailed, null, null, NetworkError.Cancelled));
                return;
            }
            _isOver = true;
            _request.Dispose();
            command.Finish();
            queue.Release(this);
        }

        /// <summary>Tells the result. A reply that comes although the request was given up is told as well.</summary>
        void Finish(TransportResult<T> result)
        {
            _isOver = true;
            try
            {
                callback(result);
            }
            finally
            {
                queue.Release(this);
            }
        }
    }
}
