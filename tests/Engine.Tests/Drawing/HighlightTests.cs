namespace Engine.Tests.Drawing;

/// <summary>Something is lifted over a darkened screen: its layer moves to cameras of its own above the others.</summary>
public class HighlightTests : EngineTest
{
    const string Lit = "Lit";

    readonly Camera _world, _interface;
    readonly Canvas _canvas;
    bool _isClicked;

    public HighlightTests()
    {
        Screen.SetSize(200, 100);
        _world = new SceneObject("World") { Tag = "MainCamera" }.Add<Camera>();
        (_world.OrthographicSize, _world.LayerMask) = (5, ~Layers.Mask("UI"));
        _interface = new SceneObject("Interface", null, typeof(InterfaceCamera)).Get<Camera>()!;
        (_interface.Depth, _interface.Clear, _interface.LayerMask) = (10, CameraClear.Depth, Layers.Mask("UI"));
        new SceneObject("Events").Add<EventSystem>();
        _canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)) { Layer = Layers.Named("UI") }.Get<Canvas>()!;
        (_canvas.Camera, _canvas.ReferenceSize) = (_interface, new(200, 100));
    }

    public override void Dispose()
    {
        base.Dispose();
        Screen.SetSize(1280, 720);
    }

    [Fact]
    public void A_part_of_a_group_in_the_world_stays_bright()
    {
        var group = new SceneObject("Guest").Add<SortingGroup>();
        Square(Color.Blue, new(-4, 0, 0), group.Transform);
        var bubble = Square(Color.Red, new(4, 0, 0), group.Transform);
        Darken();
        Assert.Equal(("000080", "800000"), (ColorAt(60, 50), ColorAt(140, 50)));
        bubble.SceneObject.Layer = Layers.Named(Lit);
        Lift(_world, 998);
        Assert.Equal(("000080", "FF0000"), (ColorAt(60, 50), ColorAt(140, 50)));
    }

    [Fact]
    public void A_button_stays_bright_and_takes_clicks_until_it_is_put_back()
    {
        var (blue, red) = (Button(Color.Blue, 20), Button(Color.Red, 140));
        red.Clicked.Add(() => _isClicked = true);
        Darken();
        red.SceneObject.Layer = Layers.Named(Lit);
        red.SceneObject.Add<Canvas>();
        red.SceneObject.Add<InterfaceRaycaster>();
        _canvas.Mode = CanvasMode.World;
        Lift(_interface, 999);
        Assert.Equal(("000080", "FF0000"), (ColorAt(40, 50), ColorAt(160, 50)));
        Click(new(160, 50));
        Assert.True(_isClicked);

        red.SceneObject.Layer = Layers.Named("UI");
        red.Get<InterfaceRaycaster>()!.Destroy();
        red.Get<Canvas>()!.Destroy();
        GameLoop.Play(0.2);
        Assert.Equal("800000", ColorAt(160, 50));
        _isClicked = false;
        Click(new(160, 50));
        Assert.True(_isClicked);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_canvas_that_was_lifted_out_of_its_camera_still_fills_a_window_of_another_size()
    {
        var fill = Button(Color.Green, 0);
        fill.Get<Image>()!.Area.Fill();
        GameLoop.Tick(0.02);
        _canvas.Mode = CanvasMode.World;
        Screen.SetSize(400, 200);
        Assert.Equal("00FF00", ColorAt(390, 190));
        // Whoever moves it afterwards is not held back.
        _canvas.Transform.Position += new Vector3(200, 0, 0);
        Assert.Equal("000000", ColorAt(10, 10));
    }

    static MeshRenderer Square(Color color, Vector3 at, Transform parent)
    {
        var square = new SceneObject("Square", parent).Add<MeshRenderer>();
        square.SetQuad(new(-1, -1, 2, 2));
        (square.Color, square.Transform.Position) = (color, at);
        return square;
    }

    Button Button(Color color, float x)
    {
        var o = new SceneObject("Button", _canvas.Transform, typeof(Image), typeof(Button)) { Layer = Layers.Named("UI") };
        var area = (RectTransform)o.Transform;
        (area.AnchorMin, area.AnchorMax, area.Pivot, area.AnchoredPosition, area.SizeDelta) = (default, default, default, new(x, 30), new(40));
        o.Get<Image>()!.Color = color;
        return o.Get<Button>()!;
    }

    static void Darken()
    {
        var camera = new SceneObject("Dark").Add<Camera>();
        (camera.Depth, camera.Clear, camera.LayerMask) = (997, CameraClear.Nothing, 0);
        camera.Rendered += context => context.Fill(new Color(0, 0, 0, 0.5f));
    }

    static void Lift(Camera origin, float depth)
    {
        var camera = new SceneObject("Lift").Add<Camera>();
        camera.CopyView(origin);
        (camera.Depth, camera.Clear, camera.LayerMask) = (depth, CameraClear.Depth, Layers.Mask(Lit));
    }

    static void Click(Vector2 at)
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = at });
        GameLoop.Tick(0.02);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = at });
        GameLoop.Tick(0.02);
    }

    /// <summary>In pixels from the lower left corner, to the nearest step that rounding leaves.</summary>
    static string ColorAt(int x, int y)
    {
        using var image = Photographer.Take(0);
        using var pixels = image.PeekPixels();
        var c = pixels.GetPixelColor(x, Screen.Height - 1 - y);
        return $"{Step(c.Red):X2}{Step(c.Green):X2}{Step(c.Blue):X2}";

        static int Step(byte b) => b is 127 or 128 ? 128 : b;
    }
}
