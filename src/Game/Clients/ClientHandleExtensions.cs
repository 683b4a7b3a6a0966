using Engine;

namespace Game.Clients;

/// <summary>What stations often do with a guest.</summary>
public static class ClientHandleExtensions
{
    /// <summary>Lets a guest slide onto a seat or down from it, which is not walking.</summary>
    public static void SlideTo(this ClientHandle guest, Vector3 place, float seconds) =>
        Tween.Vector(() => guest.Position, guest.OverridePosition, place, seconds).AddTo(guest);

    /// <inheritdoc cref="ClientHandle.AddDisposable"/>
    public static T AddTo<T>(this T disposable, ClientHandle handle) where T : IDisposable
    {
        handle.AddDisposable(disposable);
        return disposable;
    }
}
