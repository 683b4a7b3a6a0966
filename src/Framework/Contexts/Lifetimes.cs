using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Ends what was tied to something that is over: all of it, even when a part fails.</summary>
static class Lifetimes
{
    /// <summary>Disposes every member of the bag. The bag can be used again.</summary>
    public static void Release(this CompositeDisposable bag)
    {
        foreach (var member in bag.ToArray())
        {
            try
            {
                bag.Remove(member);
            }
            catch (Exception error)
            {
                Prod.LogException(error);
            }
        }
    }

    /// <summary>For good: what is added afterwards is disposed at once.</summary>
    public static void End(this CompositeDisposable bag)
    {
        bag.Release();
        bag.Dispose();
    }

    public static void End(this CancellationTokenSource source)
    {
        try
        {
            source.Cancel();
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }
}
