using System.IO;
using System.Linq;

namespace Engine.Tests.Pictures;

public class SpriteLibraryTests : EngineTest
{
    const string Dot = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20" {0}><rect x="10" y="5" width="10" height="10" fill="#F00"/></svg>""";

    readonly string _formerContent = DataFolders.Content;
    readonly string _formerCache = DataFolders.Cache;
    readonly string _folder = Directory.CreateTempSubdirectory("restaurant-test-").FullName;

    public SpriteLibraryTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "art", "ui"));
        (DataFolders.Content, DataFolders.Cache) = (_folder, Path.Combine(_folder, "cache"));
    }

    public override void Dispose()
    {
        base.Dispose();
        (DataFolders.Content, DataFolders.Cache) = (_formerContent, _formerCache);
        Directory.Delete(_folder, true);
    }

    void Write(string name, string svg) => File.WriteAllText(Path.Combine(_folder, "art", name + ".svg"), svg);

    static string ColorOf(Sprite sprite, int x, int y)
    {
        using var target = new RenderTexture((int)sprite.Size.X, (int)sprite.Size.Y);
        target.Draw(c => c.Draw(sprite, sprite.Rect, Color.White));
        using var image = SkiaSharp.SKBitmap.Decode(target.EncodePng());
        var color = image.GetPixel(x, y);
        return color.Alpha == 0 ? "none" : $"{color.Red:X2}{color.Green:X2}{color.Blue:X2}";
    }

    [Fact]
    public void A_drawing_states_its_pivot_units_and_border()
    {
        Write("ui/dot", string.Format(Dot, "data-pivot=\"10 15\" data-units=\"50\" data-border=\"1 2 3 4\""));
        var sprite = SpriteLibrary.Find("ui/dot");
        Assert.Equal((new(40, 20), new(10, 5), 50), (sprite.Size, sprite.Pivot, sprite.PixelsPerUnit));
        Assert.Equal(new Vector4(1, 4, 3, 2), sprite.Border);
        Assert.Equal(new Vector2(20, 0), sprite.WithPivot(new(0.5f, 0)).Pivot);
        Assert.Same(sprite, SpriteLibrary.Find("art/UI/dot.svg"));
    }

    [Theory]
    [InlineData("<path d='M1 2L3'/>", "d: L takes 2 numbers each time, not 1: \"L3\"")]
    [InlineData("<path d='M1 2K3 4'/>", "d: \"K3 4\" is no command of a path; there are M L T H V C S Q A Z")]
    [InlineData("<path d='M1 2L3 4,5 x'/>", "d: L takes 2 numbers each time, not 3: \"L3 4,5\"")]
    [InlineData("<path d='1 2L3 4'/>", "d: a path begins with M and a place, not with \"1 2L3 4\"")]
    [InlineData("<path d='M1 2A3 3 0 2 1 4 4'/>", "d: \"2 1 4 4\" is no 0 or 1, after \"A3 3 0\"")]
    [InlineData("<g fill='#F0Z'/>", "fill: \"#F0Z\" is no colour; write #RRGGBB")]
    [InlineData("<g stroke='whit'/>", "stroke: \"whit\" is no colour; write #RRGGBB; near: \"white\"")]
    [InlineData("<g id='hair'/><g fill='url(#hare)'/>", "fill: nothing in this drawing has the id \"hare\"; near: \"hair\"")]
    [InlineData("<use href='#hat'/>", "href: nothing in this drawing has the id \"hat\"")]
    [InlineData("<use href='hat.svg#hat'/>", "href: \"hat.svg#hat\" lies outside; a drawing refers to its own parts, as \"#name\"")]
    [InlineData("<circle r='1O'/>", "r: \"1O\" is no number")]
    public void What_would_be_missing_in_a_picture_is_told_with_its_line(string part, string mistake)
    {
        Write("ui/dot", $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>\n{part}</svg>");
        var problem = Assert.Single(SpriteLibrary.CheckAll());
        Assert.EndsWith("/art/ui/dot.svg", problem.File);
        Assert.Equal((2, mistake), (problem.Line, problem.Text));
    }

    [Theory]
    [InlineData("<path d='m1.5.5l3e1,4-2.5-3 a1 1 0 0110 4zM0,0'/><path d=''/>")]
    [InlineData("<g id='a' fill='none' stroke='currentColor'/><use href='#a' fill='url(#a)' opacity='.5' width='50%'/>")]
    public void A_drawing_may_be_as_short_as_it_likes(string part)
    {
        Write("ui/dot", $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>{part}</svg>");
        Assert.Empty(SpriteLibrary.CheckAll());
    }

    [Fact]
    public void Pixels_lie_where_they_were_drawn_whatever_the_window()
    {
        Write("ui/dot", string.Format(Dot, ""));
        foreach (var height in (int[])[500, 1080, 2000])
        {
            GameLoop.Reset();
            Screen.SetSize(height, height);
            var sprite = SpriteLibrary.Find("ui/dot");
            Assert.Equal(("none", "FF0000", "none"), (ColorOf(sprite, 7, 10), ColorOf(sprite, 15, 10), ColorOf(sprite, 23, 10)));
        }
        Screen.SetSize(1280, 720);
    }

    [Fact]
    public void Gathered_pictures_lie_together_and_those_that_nobody_wants_are_forgotten_until_they_are_drawn_again()
    {
        for (var i = 0; i < 210; i++)
            Write($"ui/{i}", string.Format(Dot, "").Replace("F00", $"00{i + 16:X2}FF"));
        var sprites = Enumerable.Range(0, 60).Select(i => SpriteLibrary.Find($"ui/{i}")).ToArray();
        var forgotten = sprites[^1];
        foreach (var sprite in sprites)
            ColorOf(sprite, 15, 10);
        sprites[0].Prepare();
        Assert.NotSame(sprites[0].Picture.Page, sprites[1].Picture.Page);
        for (var time = 0; time < 3; time++)
        {
            SpriteLibrary.Gather();
            Assert.True(SpriteLibrary.IsBusy);
            using var target = new RenderTexture(40, 20);
            // New pages come in the middle of a picture that is drawn from old ones.
            target.Draw(c =>
            {
                c.Draw(sprites[1], sprites[1].Rect, Color.White);
                PictureLoader.Finish();
                c.Draw(sprites[2], sprites[2].Rect, Color.White);
            });
            Assert.Equal("0012FF", ColorOf(sprites[2], 15, 10));
            for (var i = 60; i < 110; i++)
                ColorOf(SpriteLibrary.Find($"ui/{time * 50 + i}"), 15, 10);
            Assert.Same(sprites[1].Picture.Page, sprites[2].Picture.Page);
        }
        Assert.True(sprites[0].IsReady);
        Assert.False(forgotten.IsReady);
        Assert.Equal("004BFF", ColorOf(forgotten, 15, 10));
    }

    [Fact]
    public void Released_pictures_leave_memory_and_come_back_when_they_are_drawn()
    {
        Write("ui/dot", string.Format(Dot, ""));
        Write("ui/icon", string.Format(Dot, ""));
        var (room, icon) = (SpriteLibrary.Find("ui/dot"), SpriteLibrary.Find("ui/icon"));
        ColorOf(room, 15, 10);
        ColorOf(icon, 15, 10);
        icon.Prepare();
        PictureLoader.Update();
        SpriteLibrary.Release([room, room, icon]);
        PictureLoader.Update();
        Assert.False(room.IsReady);
        Assert.True(icon.IsReady);   // it has to be there whenever it is shown
        icon.LetGo();
        PictureLoader.Update();
        Assert.False(icon.IsReady);
        Assert.Equal("FF0000", ColorOf(room, 15, 10));
    }

    [Theory]
    [InlineData("ui/dott", "no sprite \"ui/dott\"; near: \"ui/dot\"")]
    [InlineData("../../secret", "no sprite")]
    [InlineData("ui/dot#haed", "has no group \"haed\"; near: \"head\"")]
    [InlineData("ui/torn", "content/art/ui/torn.svg cannot be read")]
    [InlineData("ui/boxless", "no usable viewBox")]
    [InlineData("ui/badpivot", "\"left\" is no number")]
    public void A_wrong_picture_is_named_and_something_stands_in(string path, string said)
    {
        Write("ui/dot", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><g id="head"/></svg>""");
        Write("ui/torn", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><g>""");
        Write("ui/boxless", """<svg xmlns="http://www.w3.org/2000/svg"/>""");
        Write("ui/badpivot", string.Format(Dot, "data-pivot=\"left 3\""));
        Assert.Same(SpriteLibrary.Missing, SpriteLibrary.Find(path));
        Assert.Same(SpriteLibrary.Missing, SpriteLibrary.Find(path));
        Assert.Contains(said, Assert.Single(Errors));
        Assert.NotEqual("none", ColorOf(SpriteLibrary.Missing, 50, 50));
    }

    [Fact]
    public void A_part_of_a_figure_hangs_as_drawn_and_its_ink_is_apart()
    {
        Write("ui/man", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
              <use href="#arm" stroke="#0000FF" stroke-width="10"/>
              <g id="arm"><g id="hand" data-pivot="50 50" transform="rotate(90 50 50)"><rect x="40" y="10" width="20" height="30" fill="#F00"/></g></g>
              <g id="head"><rect width="100" height="100" fill="#0F0"/></g>
            </svg>
            """);
        var (whole, ink, fill) = (SpriteLibrary.Find("ui/man#hand"), SpriteLibrary.Find("ui/man#hand:ink"), SpriteLibrary.Find("ui/man#hand:fill"));
        Assert.Equal(("0000FF", "FF0000", "none"), (ColorOf(whole, 37, 25), ColorOf(whole, 50, 25), ColorOf(whole, 75, 50)));
        Assert.Equal("0000FF", ColorOf(ink, 42, 25));
        Assert.Equal(("none", "FF0000"), (ColorOf(fill, 37, 25), ColorOf(fill, 42, 25)));
        Assert.Empty(Errors);
    }

    public static TheoryData<string, Func<byte[], byte[]>> Damages => new()
    {
        { "empty", static _ => [] },
        { "cut short", static file => file[..60] },
        { "changed", static file => [.. file[..40], (byte)(file[40] + 1), .. file[41..]] },
        { "too long", static file => [.. file, 0] },
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public void A_damaged_cache_is_made_anew(string _, Func<byte[], byte[]> damage)
    {
        Write("ui/dot", string.Format(Dot, ""));
        Assert.Equal("FF0000", ColorOf(SpriteLibrary.Find("ui/dot"), 15, 10));
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        var file = Directory.GetFiles(DataFolders.Cache).Single();
        var whole = File.ReadAllBytes(file);
        File.WriteAllBytes(file, damage(whole));
        GameLoop.Reset();
        Assert.Equal("FF0000", ColorOf(SpriteLibrary.Find("ui/dot"), 15, 10));
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        Assert.Equal(whole, File.ReadAllBytes(file));
    }

    [Fact]
    public void A_changed_drawing_does_not_come_from_the_cache()
    {
        Write("ui/dot", string.Format(Dot, ""));
        Assert.Equal("FF0000", ColorOf(SpriteLibrary.Find("ui/dot"), 15, 10));
        GameLoop.Reset();
        Write("ui/dot", string.Format(Dot, "").Replace("#F00", "#00F"));
        Assert.Equal("0000FF", ColorOf(SpriteLibrary.Find("ui/dot"), 15, 10));
    }

    [Fact]
    public void A_cache_that_cannot_be_written_is_done_without()
    {
        Write("ui/dot", string.Format(Dot, ""));
        Directory.CreateDirectory(Path.Combine(DataFolders.Cache, "pictures.cache"));   // in the way
        Assert.Equal("FF0000", ColorOf(SpriteLibrary.Find("ui/dot"), 15, 10));
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        Assert.Empty(Directory.GetFiles(DataFolders.Cache));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Pictures_come_in_the_background_and_never_stall_a_frame()
    {
        for (var i = 0; i < 40; i++)
            Write($"ui/dot{i}", string.Format(Dot, $"data-units=\"{i + 1}\""));
        using var player = new Onlooker();
        MainThread.Enter();
        var heard = new List<float>();
        var load = SpriteLibrary.LoadAsync(SpriteLibrary.PathsIn("ui"), heard.Add);
        PlayUntil(() => load.IsCompleted);
        Assert.True(load.IsCompletedSuccessfully);
        Assert.Equal(1, heard[^1]);
        Assert.All(SpriteLibrary.PathsIn("ui"), p => Assert.True(SpriteLibrary.Find(p).IsReady));
    }

    [Fact]
    public void An_icon_that_was_waited_for_is_there_at_once()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var player = new Onlooker();
        MainThread.Enter();
        var icon = Assets.LoadAsync<Sprite>("ui/dot");
        PlayUntil(() => icon.IsDone);
        Assert.True(icon.Result!.IsReady);
    }

    [Fact]
    public void A_frame_is_whole_when_nothing_in_sight_waits_for_its_picture()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var player = new Onlooker();
        new SceneObject("Camera").Add<Camera>();
        var dot = SpriteLibrary.Find("ui/dot");
        new SceneObject("Dot").Add<SpriteRenderer>().Sprite = dot;
        GameLoop.Tick(0.01);
        Assert.False(Graphics.IsWhole);
        PlayUntil(static () => Graphics.IsWhole);
        Assert.True(Graphics.IsWhole && dot.IsReady);
    }

    [Fact]
    public void What_waits_unseen_for_its_pictures_gets_them()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var player = new Onlooker();
        var window = new SceneObject("Window", null, typeof(RectTransform), typeof(Canvas), typeof(CanvasGroup));
        window.Get<CanvasGroup>()!.Alpha = 0;
        // Chosen when the image is there already, as bindings do.
        new SceneObject("Icon", window.Transform, typeof(RectTransform)).Add<Image>().Sprite = SpriteLibrary.Find("ui/dot");
        Assert.False(Graphic.AreReady(window));
        PlayUntil(() => Graphic.AreReady(window));
        Assert.True(Graphic.AreReady(window));
    }

    [Fact]
    public void A_window_that_is_only_loaded_gets_its_pictures_when_the_others_have_been_gathered()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var player = new Onlooker();
        var icon = SpriteLibrary.Find("ui/dot");
        var window = new SceneObject("Window", null, typeof(RectTransform), typeof(Canvas));
        window.SetActive(false);
        new SceneObject("Icon", window.Transform, typeof(RectTransform)).Add<Image>().Sprite = icon;
        window.SetActive(true);
        window.SetActive(false);
        GameLoop.Tick(0.01);
        Assert.False(SpriteLibrary.IsBusy || icon.IsReady);
        SpriteLibrary.Gather();
        GameLoop.Tick(0.01);
        PictureLoader.Finish();
        Assert.True(icon.IsReady);
    }

    [Fact]
    public void Pictures_become_finer_when_the_window_grows_much()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(10, 10));
        Screen.SetSize(1280, 720);
        var picture = SpriteLibrary.Find("ui/dot").Picture;
        Graphics.Target = surface;
        try
        {
            PictureLoader.Ask(picture);
            PictureLoader.Finish();
            var before = picture.Source.Z;
            Screen.SetSize(1400, 800);
            GameLoop.Tick(0.01);
            PictureLoader.Finish();
            Assert.Equal(before, picture.Source.Z);
            Screen.SetSize(3840, 2160);
            GameLoop.Tick(0.01);
            Assert.NotNull(picture.Page);   // the coarse one is shown until the fine one is there
            Assert.Equal(1, SpriteLibrary.Progress);   // so nobody has to wait for that
            PictureLoader.Finish();
            Assert.InRange(picture.Source.Z, 2 * before, 3 * before);
        }
        finally
        {
            Graphics.Target = null;
            Screen.SetSize(1280, 720);
        }
    }

    /// <summary>A picture grows and shrinks, and then its window closes.</summary>
    [Fact]
    public void What_is_shown_large_gets_finer_pixels_and_never_coarser_ones_until_nobody_shows_it()
    {
        Write("ui/dot", string.Format(Dot, ""));
        using var player = new Onlooker();
        Screen.SetSize(1920, 1080);
        var canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas)).Get<Canvas>()!;
        canvas.Camera = new SceneObject("Camera").Add<Camera>();
        var dot = SpriteLibrary.Find("ui/dot");
        var image = new SceneObject("Picture", canvas.Transform, typeof(RectTransform)).Add<Image>();
        image.Sprite = dot;
        var seen = new List<float>();
        foreach (var times in (ReadOnlySpan<float>)[1, 2, 4, 3, 1.5f])
        {
            image.Area.SizeDelta = times * dot.Size;
            GameLoop.Tick(0.01);
            seen.Add(dot.EnlargedIfReady(times).Picture.Detail);
            PlayUntil(static () => !SpriteLibrary.IsBusy);
            seen.Add(dot.EnlargedIfReady(times).Picture.Detail);
        }
        Assert.Equal([1, 1, 1, 2, 2, 4, 4, 4, 2, 2], seen);

        bool IsThereAfterAMinute()
        {
            GameLoop.Play(60, frame: 0.1);
            return dot.Enlarged(1.5f).IsReady;
        }
        Assert.True(IsThereAfterAMinute());
        image.SceneObject.SetActive(false);
        Assert.False(IsThereAfterAMinute());
        Assert.True(dot.IsReady);
        Screen.SetSize(1280, 720);
    }

    [Fact]
    public void A_control_is_never_without_a_picture()
    {
        foreach (var (name, color) in (ReadOnlySpan<(string, string)>)[("up", "#F00"), ("down", "#0F0"), ("new", "#00F"), ("known", "#FF0")])
            Write("ui/" + name, string.Format(Dot, "").Replace("#F00", color));
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(40, 20));
        (Graphics.Target, Graphics.IsLive) = (surface, true);
        Screen.SetSize(40, 20);
        try
        {
            var canvas = new SceneObject("Canvas", null, typeof(RectTransform), typeof(Canvas)).Get<Canvas>()!;
            canvas.Camera = new SceneObject("Camera").Add<Camera>();
            var image = new SceneObject("Button", canvas.Transform, typeof(RectTransform)).Add<Image>();
            (image.Area.AnchorMin, image.Area.AnchorMax, image.Area.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
            image.Sprite = SpriteLibrary.Find("ui/up");
            image.SceneObject.SetActive(false);
            var button = image.SceneObject.Add<Button>();
            (button.Transition, button.Sprites.Pressed) = (SelectableTransition.Sprite, SpriteLibrary.Find("ui/down"));
            image.SceneObject.SetActive(true);
            string Seen()
            {
                GameLoop.Tick(0.01);
                using var pixels = surface.PeekPixels();
                return pixels.GetPixelColor(15, 10).ToString()[3..];
            }
            void Wait() => PlayUntil(static () => !SpriteLibrary.IsBusy);
            Wait();
            Assert.True(button.Sprites.Pressed.IsReady);
            Assert.Equal("ff0000", Seen());

            image.Sprite = SpriteLibrary.Find("ui/new");
            Assert.Equal("ff0000", Seen());
            Wait();
            Assert.Equal("0000ff", Seen());

            image.Transform.LocalScale = new(2);
            SpriteLibrary.Find("ui/known").Prepare();
            Assert.Equal("0000ff", Seen());
            Wait();
            image.Sprite = SpriteLibrary.Find("ui/known");
            Assert.Equal("0000ff", Seen());   // until the new one is sharp in this size
            Wait();
            Assert.Equal("ffff00", Seen());
        }
        finally
        {
            (Graphics.Target, Graphics.IsLive) = (null, false);
            Screen.SetSize(1280, 720);
        }
    }

    /// <summary>Sees the frames, one after the other, so none may wait for a picture.</summary>
    sealed class Onlooker : IDisposable
    {
        readonly SkiaSharp.SKSurface _surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(10, 10));

        public Onlooker() => (Graphics.Target, Graphics.IsLive) = (_surface, true);

        public void Dispose()
        {
            (Graphics.Target, Graphics.IsLive) = (null, false);
            _surface.Dispose();
        }
    }
}
