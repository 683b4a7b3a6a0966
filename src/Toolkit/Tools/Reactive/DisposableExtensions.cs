using System.Reactive.Disposables;

namespace Varnholt.Tools.Rx;

/// <summary>Lets a subscription be made and registered with its owner in one expression.</summary>
public static class DisposableExtensions
{
    public static T AddTo<T>(this T disposable, CompositeDisposable disposables) where T : IDisposable
    {
        disposables.Add(disposable);
        return disposable;
    }
}
