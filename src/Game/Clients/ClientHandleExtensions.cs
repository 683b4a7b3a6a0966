namespace Game.Clients;

/// <summary>Lets something end with a station's hold on a guest.</summary>
public static class ClientHandleExtensions
{
    public static T AddTo<T>(this T disposable, ClientHandle handle) where T : IDisposable
    {
        handle.AddDisposable(disposable);
        return disposable;
    }
}
