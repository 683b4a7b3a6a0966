namespace Game.Clients;

/// <summary>Lets something end with the service of a wish.</summary>
public static class WishServiceSessionExtensions
{
    public static T AddTo<T>(this T disposable, WishServiceSession session) where T : IDisposable
    {
        session.AddDisposable(disposable);
        return disposable;
    }
}
