using System.Linq;
using Engine;
using Game.World;

namespace Game.Tests.Tutorial;

public sealed class HighlighterTests : GameTest
{
    readonly SceneObject _room, _table, _plate, _window, _panel, _button;
    readonly int _usual = Layers.Named("UI");

    public HighlighterTests()
    {
        _room = new("Room");
        new SceneObject("Eye") { Tag = "MainCamera" }.Add<Camera>();
        _table = new("Table", _room.Transform);
        _plate = new("Plate", _table.Transform);
        _window = new("Window", null, typeof(RectTransform), typeof(Canvas)) { Layer = _usual };
        _panel = new("Panel", _window.Transform, typeof(RectTransform)) { Layer = _usual };
        _button = new("Button", _panel.Transform, typeof(RectTransform)) { Layer = _usual };
    }

    static bool IsLit(SceneObject o) => Layers.NameOf(o.Layer).EndsWith("HighlightLayer");

    static float Darkness => HighlightFader.Instance!.Opacity;

    static int CameraCount => Scenes.FindAll<HighlightCamera>(includeInactive: true).Count;

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(true, true, false)]
    [InlineData(true, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, true)]
    [InlineData(false, true, false)]
    [InlineData(false, false, true)]
    [InlineData(false, false, false)]
    public void Things_in_each_other_are_lit_and_put_back_in_any_order(bool isOuterFirst, bool isOuterPutBackFirst, bool isInterface)
    {
        var (outer, inner) = isInterface ? (_panel, _button) : (_table, _plate);
        var (outerLayer, innerLayer) = (outer.Layer, inner.Layer);
        var lights = new Dictionary<SceneObject, IDisposable>();
        foreach (var o in isOuterFirst ? new[] { outer, inner } : [inner, outer])
            lights[o] = Highlighter.Hold(o);
        Assert.True(IsLit(outer) && IsLit(inner));

        lights[isOuterPutBackFirst ? outer : inner].Dispose();
        Assert.True(IsLit(inner));
        Assert.Equal(!isOuterPutBackFirst, IsLit(outer));

        lights[isOuterPutBackFirst ? inner : outer].Dispose();
        GameLoop.Play(1);
        Assert.Equal((outerLayer, innerLayer, 0, 0f), (outer.Layer, inner.Layer, CameraCount, Darkness));
        Assert.Null(inner.Get<Canvas>());
    }

    [Fact]
    public void A_thing_stays_lit_until_everybody_has_let_go()
    {
        var (first, second) = (Highlighter.Hold(_table), Highlighter.Hold(_table));
        Assert.False(Highlighter.Highlight(_table));
        first.Dispose();
        first.Dispose();
        Assert.True(Highlighter.IsHighlighted(_table));
        second.Dispose();
        Assert.False(Highlighter.IsHighlighted(_table));

        // What was let go by force and lit anew belongs to somebody else.
        var old = Highlighter.Hold(_table);
        Highlighter.UnhighlightAll();
        using var present = Highlighter.Hold(_table);
        old.Dispose();
        Assert.True(Highlighter.IsHighlighted(_table));
    }

    [Fact]
    public void It_grows_light_again_when_a_lit_thing_is_destroyed()
    {
        Highlighter.Highlight(_table);
        Highlighter.Highlight(_button);
        GameLoop.Play(1);
        Assert.Equal(1, Darkness);
        _table.Destroy();
        _window.Destroy();
        GameLoop.Play(1);
        Assert.Equal((0f, 0, 0), (Darkness, Highlighter.HighlightedCount, CameraCount));
    }

    [Fact]
    public void What_comes_and_goes_is_lit_only_while_it_is_there()
    {
        using var light = Highlighter.Hold(_table);
        var cup = new SceneObject("Cup", _table.Transform);
        _plate.Transform.SetParent(_room.Transform);
        GameLoop.Play(0.1);
        Assert.Equal((true, false), (IsLit(cup), IsLit(_plate)));
    }

    [Fact]
    public void Things_that_are_let_go_softly_stay_over_the_darkness_until_it_has_gone()
    {
        Highlighter.Highlight(_button);
        GameLoop.Play(1);
        Highlighter.UnhighlightAll(immediately: false);
        GameLoop.Play(0.1);
        Assert.True(IsLit(_button) && Darkness is > 0 and < 1);
        GameLoop.Play(0.3);
        Assert.Equal((_usual, 0, false), (_button.Layer, CameraCount, Highlighter.IsAnyHighlighted));
    }

    [Fact]
    public void Whoever_asks_for_no_darkness_gets_none()
    {
        Highlighter.Highlight(_table, isDark: false);
        GameLoop.Play(1);
        Assert.Equal((0f, true), (Darkness, IsLit(_table)));
        Highlighter.SetDark(_table, true);
        Highlighter.Highlight(_button, isDark: false);
        GameLoop.Play(1);
        Assert.Equal(1, Darkness);
    }

    [Fact]
    public void Nothing_can_be_lifted_out_of_a_sheet_that_lies_over_all_cameras()
    {
        _window.Get<Canvas>()!.Mode = CanvasMode.Overlay;
        Assert.False(Highlighter.Highlight(_button));
        Assert.Equal((_usual, null, 0), (_button.Layer, _button.Get<Canvas>(), Highlighter.HighlightedCount));
    }

    [Fact]
    public void What_is_lit_again_at_once_keeps_its_canvas()
    {
        Highlighter.Highlight(_button);
        var canvas = _button.Get<Canvas>();
        Highlighter.Unhighlight(_button);
        Highlighter.Highlight(_button);
        GameLoop.Play(0.1);
        Assert.Same(canvas, _button.Get<Canvas>());
        Assert.True(canvas.IsAlive());
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void What_is_lit_as_the_last_icon_of_a_flight_goes_out_is_seen(bool isInterface)
    {
        var (icon, next) = isInterface ? (_panel, _button) : (_table, _plate);
        Highlighter.Highlight(icon, isDark: false);
        GameLoop.Play(0.1);
        Highlighter.Unhighlight(icon);
        Highlighter.Highlight(next);
        GameLoop.Play(0.1);
        Assert.Equal(1, CameraCount);
    }

    [Fact]
    public void What_is_lit_stays_in_its_place_when_the_window_changes_its_size()
    {
        var camera = new SceneObject("Interface", null, typeof(InterfaceCamera)).Get<Camera>()!;
        _window.Get<Canvas>()!.Camera = camera;
        using var light = Highlighter.Hold(_button);
        Screen.SetSize(Screen.Width / 2, Screen.Height / 2);
        try
        {
            GameLoop.Tick(0.02);
            var lit = Scenes.FindAll<HighlightCamera>().Single().CapturedCam;
            Assert.Equal((Screen.Height / 2f, camera.Transform.Position), (lit.OrthographicSize, lit.Transform.Position));
        }
        finally
        {
            Screen.SetSize(1280, 720);
        }
    }

    [Fact]
    public void A_lit_thing_is_drawn_once_though_another_canvas_is_lit_too()
    {
        Camera.Main!.LayerMask = ~Layers.Mask("UI HighlightLayer");
        var picture = _button.Add<Counted>();
        var front = new SceneObject("Front", null, typeof(RectTransform), typeof(Canvas));
        Highlighter.Highlight(_button);
        Highlighter.Highlight(new SceneObject("Hand", front.Transform, typeof(RectTransform)));
        GameLoop.Play(0.1);
        picture.Drawn = 0;
        Photographer.Take(0).Dispose();
        Assert.Equal(1, picture.Drawn);
    }

    sealed class Counted : Graphic
    {
        public int Drawn;

        protected override void Draw(DrawContext context) => Drawn++;
    }
}
