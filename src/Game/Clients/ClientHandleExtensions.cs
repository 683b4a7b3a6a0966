using Engine;

namespace Game.Clients;

/// <summary>What stations often do with a guest.</summary>
public static class ClientHandleExtensions
{
    /// <summary>Onto a seat or down from it, which is not walking.</summary>
    public static void SlideTo(this ClientHandle guest, Vector3 place, float seconds) =>
        Tween.Vector(() => guest.Position, guest.OverridePosition, place, seconds).AddTo(guest);

    /// <summary>Lets something end with the station's hold on the guest.</summary>
    public static T AddTo<T>(this T disposable, ClientHandle handle) where T : IDisposable
    {
        handle.AddDisposable(disposable);
        return disposable;
    }
}
