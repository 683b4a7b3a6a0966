using System.Collections;
using Engine;
using Varnholt.Tools;
using Varnholt.Tools.ActionExtensions;

namespace SVCore;

/// <summary>
/// Runs the jobs around a change of states one after the other, each over as many frames as it needs: loading a scene, rebuilding a level,
/// opening blinds. A new change drops the jobs of the former one, except those that must not be lost.
/// </summary>
public sealed class SwitchSequence
{
    /// <summary>The empty scene that is open for a moment between two others, while the memory of the first one is freed.</summary>
    public const string VoidSceneName = "Void";

    readonly record struct SwitchJob(IEnumerator? Routine, bool Cancelable);

    static int _created;

    readonly LinkedList<SwitchJob> _jobs = new();
    readonly SwitchSequenceHost _host;
    GuardedRoutine? _current;
    bool _isCurrentCancelable;

    static SwitchSequence() => GameLoop.OnReset(static () => _created = 0);

    public SwitchSequence()
    {
        _host = UtilsSceneObject.GetPermanent($"Scheduler {++_created}").Add<SwitchSequenceHost>();
        _host.Run(RunJobs());
    }

    /// <summary>Tells once that all jobs are done or dropped. The listeners are then forgotten.</summary>
    public event Action? OnComplete;

    /// <summary>True while there are waiting jobs. The one that runs does not count.</summary>
    public bool HasJobs => _jobs.Count > 0;

    public SwitchSequence AddJob(IEnumerator? routine) => Add(routine, cancelable: true);

    public SwitchSequence AddJob(Action action) => Add(Call(action), cancelable: true);

    /// <param name="factory">Makes the routine when it is its turn.</param>
    public SwitchSequence AddJob(Func<IEnumerator?> factory) => Add(RunMade(factory), cancelable: true);

    /// <summary>Adds an action that is called even if the other jobs are dropped.</summary>
    public SwitchSequence AddPersistent(Action action) => Add(Call(action), cancelable: false);

    /// <summary>Opens the scene unless it is open already. Without a name it does nothing.</summary>
    public SwitchSequence EnsureScene(string? sceneName) =>
        string.IsNullOrEmpty(sceneName) ? this : Add(SwitchScene(sceneName), cancelable: true);

    public SwitchSequence CleanMemory() => AddJob(static () => Scenes.LoadAsync(VoidSceneName).ToRoutine()).AddJob(CollectGarbage);

    /// <param name="all">Drops also the jobs that must not be lost.</param>
    public void Clear(bool all)
    {
        var hadJobs = HasJobs;
        var job = _jobs.First;
        while (job != null)
        {
            var next = job.Next;
            if (all || job.Value.Cancelable)
                _jobs.Remove(job);
            job = next;
        }
        if (all || _isCurrentCancelable)
            _current?.Stop();
        if (hadJobs && !HasJobs)
            Complete();
    }

    /// <summary>Stops all jobs for good, because the application ends.</summary>
    public void Stop() => _host.StopRoutines();

    SwitchSequence Add(IEnumerator? routine, bool cancelable)
    {
        _jobs.AddLast(new SwitchJob(routine, cancelable));
        return this;
    }

    IEnumerator RunJobs()
    {
        while (true)
        {
            if (!HasJobs)
            {
                yield return null;
                continue;
            }
            var (routine, isCancelable) = _jobs.First!.Value;
            _jobs.RemoveFirst();
            if (routine != null)
            {
                _current = new(routine);
                _isCurrentCancelable = isCancelable;
                if (_current.Start(_host) is { } running)
                    yield return running;
                _current = null;
            }
            if (!HasJobs)
                Complete();
        }
    }

    void Complete()
    {
        var listeners = OnComplete;
        OnComplete = null;
        listeners.TryCatchCall();
    }

    static IEnumerator Call(Action action)
    {
        action();
        yield break;
    }

    static IEnumerator RunMade(Func<IEnumerator?> factory)
    {
        if (factory() is { } routine)
            yield return routine;
    }

    static IEnumerator SwitchScene(string name)
    {
        if (Scenes.ActiveName == name)
            yield break;
        yield return Scenes.LoadAsync(VoidSceneName);
        CollectGarbage();
        yield return Scenes.LoadAsync(name);
    }

    static void CollectGarbage()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
    }
}

sealed class SwitchSequenceHost : Behaviour;
