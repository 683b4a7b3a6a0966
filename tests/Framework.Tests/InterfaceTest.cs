using Engine;

namespace Framework.Tests;

/// <summary>A canvas of 1920 x 1080 on a screen of the same size, where one unit is one pixel, and a hand that clicks.</summary>
public abstract class InterfaceTest : FrameworkTest
{
    protected InterfaceTest()
    {
        Screen.SetSize(1920, 1080);
        Camera = new SceneObject("Camera").Add<Camera>();
        Camera.SceneObject.Add<InterfaceCamera>();
        new SceneObject("Events").Add<EventSystem>();
        Canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)).Get<Canvas>()!;
        Canvas.Camera = Camera;
    }

    protected Camera Camera { get; }

    protected Canvas Canvas { get; }

    /// <summary>A component on a rectangle given from the lower left corner of its parent.</summary>
    protected T Place<T>(Rect area, Transform? parent = null) where T : Component
    {
        var o = new SceneObject(typeof(T).Name, parent ?? Canvas.Transform, typeof(RectTransform));
        var rect = (RectTransform)o.Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (default, default, default);
        (rect.AnchoredPosition, rect.SizeDelta) = (area.Min, area.Size);
        return o.GetOrAdd<T>();
    }

    protected static void MoveTo(Vector2 at) => Tell(DeviceEventKind.MouseMoved, at);

    protected static void Press(Vector2 at) => Tell(DeviceEventKind.MouseDown, at);

    protected static void Release(Vector2 at) => Tell(DeviceEventKind.MouseUp, at);

    protected static void Click(Vector2 at)
    {
        Press(at);
        Release(at);
    }

    static void Tell(DeviceEventKind kind, Vector2 at)
    {
        DeviceEvents.Add(new(kind) { Position = at });
        PlayFrames(1);
    }
}
