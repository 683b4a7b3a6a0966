using System.Linq;
using System.Reactive.Disposables;
using System.Threading;
using Varnholt.Tools;

namespace SVCore;

/// <summary>Ends subscriptions and tasks together with the thing that they belong to. All of them end, even when one fails.</summary>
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

    /// <summary>Disposes every member of the bag for good: members that are added later are disposed at once.</summary>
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
