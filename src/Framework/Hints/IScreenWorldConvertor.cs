using Engine;

namespace SVCore;

/// <summary>
/// Turns places of the world into places of the interface and back. "Screen" means the space of the interface's camera, in which the
/// objects of the interface stand. "Viewport" goes from 0 to 1 over the screen.
/// </summary>
public interface IScreenWorldConvertor
{
    Vector3 WorldToScreen(Vector3 point);

    Vector3 ScreenToWorld(Vector3 point);

    /// <summary>The place at which an object of the interface or of the world is seen.</summary>
    Vector3 TransformToScreen(Transform transform);

    Vector3 TransformToWorld(Transform transform);

    Vector3 ViewportToScreen(Vector3 point);

    Vector3 ViewportToWorld(Vector3 point);

    Vector3 ScreenToViewport(Vector3 point);

    Vector3 WorldToViewport(Vector3 point);
}
