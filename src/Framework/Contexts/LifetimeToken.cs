using System.Threading;

namespace SVCore;

/// <summary>A token for work that must end with something that begins again and again.</summary>
sealed class LifetimeToken
{
    CancellationTokenSource _source = new();

    public CancellationToken Token => _source.Token;

    /// <summary>Cancels the present token and makes a fresh one.</summary>
    public void Renew()
    {
        var ended = _source;
        _source = new();
        ended.End();
        ended.Dispose();
    }

    /// <summary>Cancels the token for good.</summary>
    public void End() => _source.End();
}
