using System.Reactive.Disposables;
using System.Threading;
using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// Presents one thing at a time: rewards, reminders, windows that open by themselves. A job begins only when no blind covers the screen and
/// nobody blocks the queue.
/// </summary>
public sealed class GameScheduler : IGameScheduler, IDisposable
{
    sealed record ScheduledTask(Func<Task> Job, ScheduledTaskFlags Flags)
    {
        public IDisposable Handle { get; set; } = Disposable.Empty;

        public bool RequiresInput => (Flags & ScheduledTaskFlags.RequiresInput) != 0;

        public bool BlocksInput => (Flags & ScheduledTaskFlags.BlockInputUntilExecution) != 0;
    }

    readonly SortedDictionary<int, List<ScheduledTask>> _waiting = [];   // no list is ever empty
    readonly List<object> _blockers = [];
    ScheduledTask? _executing;
    CancellationTokenSource _game = new();
    IDisposable? _inputLock;

    /// <summary>The handles of all jobs that wait.</summary>
    public CompositeDisposable Disposables { get; } = [];

    public bool IsBusy => _executing != null || _waiting.Count > 0;

    public bool HasOrder(int order) => _waiting.ContainsKey(order);

    public void AddBlocker(object blocker) => _blockers.Add(blocker);

    public void RemoveBlocker(object blocker) => _blockers.Remove(blocker);

    public IDisposable Schedule(Func<Task> job, int order, ScheduledTaskFlags flags = ScheduledTaskFlags.None)
    {
        var task = new ScheduledTask(job, flags);
        if (_waiting.TryGetValue(order, out var tasks))
            tasks.Add(task);
        else
            _waiting.Add(order, [task]);
        task.Handle = Disposable.Create(() => Remove(task, order));
        Disposables.Add(task.Handle);
        DecideInput();
        return task.Handle;
    }

    public void Clear()
    {
        _waiting.Clear();
        Disposables.Clear();
        _blockers.Clear();
        DecideInput();
    }

    /// <summary>
    /// Begins anew together with the game. Jobs that wait are dropped. The one that runs is left to itself, because it may wait for a
    /// window that is gone.
    /// </summary>
    public void Restart()
    {
        Clear();
        var ended = _game;
        _game = new();
        ended.Cancel();
    }

    public void Dispose() => Disposables.Clear();

    public void Start(CancellationToken token) => Run(token).Forget();

    /// <summary>Runs the jobs until the token is cancelled.</summary>
    public async Task Run(CancellationToken token)
    {
        try
        {
            while (true)
            {
                await Wait.Until(CanBegin, token);
                _executing = TakeNext();
                DecideInput();
                var running = Execute(_executing, _game.Token, token);
                await Wait.NextFrame(token);
                await running;
                _executing = null;
                await Wait.Update(token);   // when a job ends because the game does, no other one begins
            }
        }
        finally
        {
            _executing = null;
            SetInputBlocked(false);
        }
    }

    bool CanBegin() => _waiting.Count > 0 && _blockers.Count == 0 && CoreHub.ShutterController.Phase <= 0;

    ScheduledTask TakeNext()
    {
        foreach (var (order, tasks) in _waiting)
        {
            var next = tasks[0];
            Remove(next, order);
            Disposables.Remove(next.Handle);
            return next;
        }
        throw new InvalidOperationException("No job waits.");
    }

    void Remove(ScheduledTask task, int order)
    {
        if (!_waiting.TryGetValue(order, out var tasks) || !tasks.Remove(task))
            return;
        if (tasks.Count == 0)
            _waiting.Remove(order);
        DecideInput();
    }

    /// <summary>Runs a job. One that fails, or is cancelled by somebody else, counts as done.</summary>
    static async Task Execute(ScheduledTask task, CancellationToken game, CancellationToken token)
    {
        try
        {
            await task.Job().WaitAsync(game).WaitAsync(token);
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested)
        {
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Prod.LogException(error);
        }
    }

    /// <summary>
    /// Locks or unlocks the input, whenever a job comes, goes or begins. Between two jobs it stays as it was, unless no job is left that
    /// wants it locked.
    /// </summary>
    void DecideInput()
    {
        var isWanted = IsAnyBlockingInput();
        if (_executing != null)
            SetInputBlocked(isWanted && !_executing.RequiresInput);
        else if (!isWanted)
            SetInputBlocked(false);
    }

    bool IsAnyBlockingInput()
    {
        foreach (var tasks in _waiting.Values)
            foreach (var task in tasks)
                if (task.BlocksInput)
                    return true;
        return false;
    }

    void SetInputBlocked(bool blocked)
    {
        if (blocked)
        {
            _inputLock ??= CoreHub.Input.DisableIn(StateChecks.IsMainMenu, this);
            return;
        }
        _inputLock?.Dispose();
        _inputLock = null;
    }
}
