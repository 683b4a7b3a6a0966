namespace Engine.Tests.Interface;

/// <summary>A canvas of 1920 x 1080 on a screen of the same size, and a hand that uses it through the devices.</summary>
public abstract class InterfaceTest : EngineTest
{
    protected InterfaceTest()
    {
        Screen.SetSize(1920, 1080);
        Camera = new SceneObject("Camera").Add<Camera>();
        (Camera.OrthographicSize, Camera.Transform.Position) = (540, new(960, 540, 0));
        new SceneObject("Events").Add<EventSystem>();
        Canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)).Get<Canvas>()!;
        Canvas.Camera = Camera;
    }

    protected Camera Camera { get; }

    protected Canvas Canvas { get; }

    /// <summary>A control that covers a rectangle given from the lower left corner of the screen.</summary>
    protected T Place<T>(Rect area, Transform? parent = null) where T : Component
    {
        var o = new SceneObject(typeof(T).Name, parent ?? Canvas.Transform, typeof(RectTransform));
        var rect = (RectTransform)o.Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (default, default, default);
        (rect.AnchoredPosition, rect.SizeDelta) = (area.Min, area.Size);
        if (!typeof(Graphic).IsAssignableFrom(typeof(T)))
            o.Add<Image>();
        return o.Add<T>();
    }

    protected static void Frame() => GameLoop.Tick(1.0 / 60);

    protected static void MoveTo(Vector2 at)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseMoved) { Position = at });
        Frame();
    }

    protected static void Press(Vector2 at)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = at });
        Frame();
    }

    protected static void Release(Vector2 at)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = at });
        Frame();
    }

    protected static void Click(Vector2 at)
    {
        Press(at);
        Release(at);
    }

    protected static void Drag(Vector2 from, Vector2 to)
    {
        Press(from);
        for (var i = 1; i <= 4; i++)
            MoveTo(Vector2.Lerp(from, to, i / 4f));
        Release(to);
    }

    protected static void Type(string text)
    {
        DeviceEvents.Add(new(DeviceEventKind.TextTyped) { Text = text });
        Frame();
    }

    protected static void Tap(Key key, Key with = Key.None)
    {
        if (with != Key.None)
            DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = with });
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = key });
        Frame();
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = key });
        if (with != Key.None)
            DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = with });
        Frame();
    }
}
