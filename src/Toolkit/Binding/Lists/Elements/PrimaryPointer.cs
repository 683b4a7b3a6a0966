using Engine;

namespace Binding;

/// <summary>The first finger on the screen, else the mouse with its left button.</summary>
static class PrimaryPointer
{
    static bool IsFinger => Input.Touches.Count > 0;

    /// <summary>The place of the pointer in pixels of the screen.</summary>
    public static Vector2 Position => IsFinger ? Input.PrimaryTouch.Position : Input.MousePosition;

    public static bool WasReleased => IsFinger ? !Input.PrimaryTouch.IsDown : Input.WasReleased(PointerButton.Left);
}
