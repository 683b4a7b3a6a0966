namespace Game.Background;

/// <summary>Somebody needs everything for the restaurants up to a number. Others who need no more wait for the same.</summary>
/// <param name="restaurant">Counted from 1.</param>
/// <param name="onError">It will not come. Whoever still needs it asks again.</param>
public sealed class DependenciesRequest(int restaurant, Action<StartupProgressInfo>? onProgress, Action? onError, Action? onComplete)
{
    readonly List<DependenciesRequest> _attached = [];
    bool _isWithdrawn;

    public int Restaurant { get; } = restaurant;

    /// <summary>Somebody still waits for it, or nobody ever wanted to hear of it.</summary>
    public bool IsWanted => !_isWithdrawn || _attached.Count > 0;

    public void Attach(DependenciesRequest request) => _attached.Add(request);

    /// <summary>Takes one out again, or the request itself, which the others go on waiting for.</summary>
    public void Detach(DependenciesRequest request)
    {
        request._isWithdrawn = true;
        _attached.Remove(request);
    }

    public void OnProgress(StartupProgressInfo info) => Tell(request => request.Progressed(info));

    public void OnError() => Tell(static request => request.Failed());

    public void OnComplete() => Tell(static request => request.Completed());

    void Progressed(StartupProgressInfo info) => onProgress?.Invoke(info);

    void Failed() => onError?.Invoke();

    void Completed() => onComplete?.Invoke();

    void Tell(Action<DependenciesRequest> what)
    {
        foreach (var request in (DependenciesRequest[])[this, .. _attached])
            if (!request._isWithdrawn)
                what(request);
    }
}
