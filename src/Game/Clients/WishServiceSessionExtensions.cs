namespace Game.Clients;

public static class WishServiceSessionExtensions
{
    /// <inheritdoc cref="WishServiceSession.AddDisposable"/>
    public static T AddTo<T>(this T disposable, WishServiceSession session) where T : IDisposable
    {
        session.AddDisposable(disposable);
        return disposable;
    }
}
