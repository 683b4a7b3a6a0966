using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>Leads from the interface to the pixels of the screen, and back.</summary>
public static class ScreenPoints
{
    /// <summary>Where a part of the interface is seen, in pixels.</summary>
    public static Vector3 Of(Transform part) => CoreHub.FloatingHintManager is { } hints && hints.UICamera.IsAlive()
        ? hints.UICamera.WorldToScreen(part.Position) : part.Position;

    /// <summary>The point of the interface at a pixel of the screen.</summary>
    public static Vector3 ToInterface(Vector3 screen) => CoreHub.FloatingHintManager is { } hints && hints.UICamera.IsAlive()
        ? hints.UICamera.ScreenToWorld(screen) : screen;
}
