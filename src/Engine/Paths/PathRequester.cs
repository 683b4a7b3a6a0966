namespace Engine;

/// <summary>
/// Asks for ways on behalf of a character. Answers come with the next update, never inside the request, so a run can be
/// repeated exactly. Only the latest request is answered.
/// </summary>
public sealed class PathRequester : Behaviour
{
    Vector3 _from, _to;

    public event Action<NavigationPath>? Completed;

    public bool IsPending { get; private set; }

    /// <summary>Asks for a way, in place of a request that is still running.</summary>
    public void Request(Vector3 from, Vector3 to)
    {
        _from = from;
        _to = to;
        IsPending = true;
    }

    public void Cancel() => IsPending = false;

    protected internal override void OnUpdate()
    {
        if (!IsPending)
            return;
        IsPending = false;
        Completed?.Invoke(NavigationGraph.Current?.FindPath(_from, _to) ?? new([], "no place with ways is open"));
    }
}
