using System.Threading;

namespace SVCore;

/// <summary>A token for work that must end with something that begins again and again.</summary>
sealed class LifetimeToken
{
    CancellationTokenSource _source = new();

    public CancellationToken Token => _source.Token;

    /// <summary>Cancels what has the present token; who asks afterwards gets a fresh one.</summary>
    public void Renew()
    {
        var ended = _source;
        _source = new();
        ended.End();
        ended.Dispose();
    }

    /// <summary>For good: who asks afterwards gets a cancelled one.</summary>
    public void End() => _source.End();
}
