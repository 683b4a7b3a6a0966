namespace Game.Background;

/// <summary>
/// Asks for the downloads of all restaurants up to a number. Later requests that need no more are attached to it, and answered together
/// with it.
/// </summary>
/// <param name="restaurant">The number of the last restaurant that is needed, counted from 1.</param>
/// <param name="onError">Called when the download has failed. Who still needs it has to ask again.</param>
public sealed class DependenciesRequest(int restaurant, Action<StartupProgressInfo>? onProgress, Action? onError, Action? onComplete)
{
    readonly List<DependenciesRequest> _attached = [];
    bool _isWithdrawn;

    public int Restaurant { get; } = restaurant;

    /// <summary>False once everybody who waited for the answer has withdrawn.</summary>
    public bool IsWanted => !_isWithdrawn || _attached.Count > 0;

    public void Attach(DependenciesRequest request) => _attached.Add(request);

    /// <summary>Withdraws an attached request, or this one itself. The others go on waiting.</summary>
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
        DependenciesRequest[] all = [this, .. _attached];
        foreach (var request in all)
            if (!request._isWithdrawn)
                what(request);
    }
}
