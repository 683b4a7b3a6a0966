namespace Engine;

/// <summary>
/// Asks for ways on behalf of a character. Answers come with the next update on the main thread, never inside the request,
/// so a run can be repeated exactly. Only the latest request is answered.
/// </summary>
public sealed class PathRequester : Behaviour
{
    int _request;

    public event Action<NavigationPath>? Completed;

    public bool IsPending { get; private set; }

    /// <summary>Takes the place of a request that is still running.</summary>
    public void Request(Vector3 from, Vector3 to) => Answer(++_request, from, to).Forget();

    public void Cancel()
    {
        _request++;
        IsPending = false;
    }

    async Task Answer(int request, Vector3 from, Vector3 to)
    {
        IsPending = true;
        await Wait.Update();
        if (request != _request || IsDestroyed)
            return;
        IsPending = false;
        Completed?.Invoke(NavigationGraph.Current?.FindPath(from, to) ?? new([], "no place with ways is open"));
    }
}
