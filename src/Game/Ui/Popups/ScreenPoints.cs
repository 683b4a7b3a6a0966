using Engine;
using SVCore;

namespace Game.Ui;

public static class ScreenPoints
{
    /// <summary>Where a part of the interface is seen, in pixels.</summary>
    public static Vector3 Of(Transform part) => CoreHub.FloatingHintManager is { } hints && hints.UICamera.IsAlive()
        ? hints.UICamera.WorldToScreen(part.Position) : part.Position;

    /// <summary>The point of the interface that lies there on the screen.</summary>
    public static Vector3 ToInterface(Vector3 screen) => CoreHub.FloatingHintManager is { } hints && hints.UICamera.IsAlive()
        ? hints.UICamera.ScreenToWorld(screen) : screen;
}
