using System.Diagnostics;
using System.Linq;
using Engine;
using SkiaSharp;

namespace Benchmarks.Drawing;

/// <summary>
/// A frame as full as play gets, and beside it a bare loop that hands the same pictures to the canvas, page by page,
/// and does nothing else.
/// </summary>
static class BusyFrame
{
    const int Frames = 300;

    /// <param name="scene">Another scene to measure, by the name by which it can be drawn.</param>
    public static void Run(string? scene = null)
    {
        Log.Sink = line => Console.WriteLine(line.Text);
        using var window = new GameWindow("Busy frame", (1280, 720));
        foreach (var part in (string[])["Framework", "Game"])
            ContentTypes.IncludeWithReferences(System.Reflection.Assembly.Load(part));
        if (scene == null)
            Fill();
        else if (!Drawables.Open(scene))
            return;
        for (var i = 0; i < 200 || PictureLoader.IsBusy; i++)
            window.RunFrame(1.0 / 60);
        var surface = window.Surface;

        var update = Measure(static () => GameLoop.Tick(1.0 / 60), out var updateBytes);
        Graphics.Target = surface;
        var submit = Measure(Graphics.DrawFrame, out var drawBytes, after: Finish);
        var draw = Measure(static () =>
        {
            Graphics.DrawFrame();
            Finish();
        }, out _);
        Console.WriteLine($"""
            update            {update,7:0.000} ms   {updateBytes} bytes a frame
            draw, submitting  {submit,7:0.000} ms   {drawBytes} bytes a frame
            draw, finished    {draw,7:0.000} ms
            """);
        Compare(surface, update, draw);
        Photographer.NextFile = "output/busy-frame.png";
        window.RunFrame(1.0 / 60);
        Graphics.Target = null;
    }

    static void Compare(SKSurface surface, double update, double draw)
    {
        var bare = new BareLoop(surface.Canvas);
        var submit = Measure(bare.Draw, out _, after: Finish);
        var finished = Measure(() =>
        {
            bare.Draw();
            Finish();
        }, out _);
        Console.WriteLine($"""
            bare, submitting  {submit,7:0.000} ms   {bare.Count} pictures on {bare.Pages} pages
            bare, finished    {finished,7:0.000} ms
            drawing takes {draw / finished:0.00} times the bare loop, the update {update / finished:0.00} of it
            """);
    }

    static void Finish() => Graphics.Gpu?.Flush(true, true);

    /// <summary>The median, which one hiccup of the machine does not move.</summary>
    static double Measure(Action work, out long bytes, Action? after = null)
    {
        var times = new double[Frames];
        for (var i = 0; i < 60; i++)
            work();
        after?.Invoke();
        bytes = 0;
        for (var i = 0; i < Frames; i++)
        {
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes += GC.GetAllocatedBytesForCurrentThread() - allocated;
            after?.Invoke();
        }
        bytes /= Frames;
        Array.Sort(times);
        return times[Frames / 2];
    }

    static void Fill()
    {
        Engine.Random.Seed(1);
        Drawables.AddCamera();
        var background = new SceneObject("Background").Add<SpriteRenderer>();
        (background.Sprite, background.SortingOrder) = (SpriteLibrary.Find("cafe/wall"), -10);
        background.Transform.LocalScale = new(2);
        var things = SpriteLibrary.PathsIn("items").Concat(SpriteLibrary.PathsIn("cafe").Where(p => p.Contains("machine") || p.Contains("table"))).ToArray();
        for (var i = 0; i < 400; i++)
        {
            var thing = new SceneObject("Thing").Add<SpriteRenderer>();
            thing.Sprite = SpriteLibrary.Find(things[i % things.Length]);
            thing.Transform.Position = new(Engine.Random.Range(-9f, 9f), Engine.Random.Range(-5f, 5f), i * 0.01f);
            thing.Transform.LocalAngles = new(0, 0, Engine.Random.Range(0f, 360f));
            thing.Transform.LocalScale = new(0.7f);
            if (i % 3 == 0)
                thing.Color = new(1, 1, 1, 0.6f);
            thing.SceneObject.Add<Turning>();
        }
        var particles = new SceneObject("Particles").Add<ParticleSystem>();
        particles.Sprite = SpriteLibrary.Find("fx/sparkle");
        (particles.Main.StartLifetime, particles.Main.StartSize, particles.Emission.Rate, particles.SortingOrder) = (new(3), new(0.3f), 100, 5);
        particles.Main.StartSpeed = new(1, 3);
        var people = Assets.PathsIn("skeletons").Select(Assets.Find<FigureData>).OfType<FigureData>().Where(f => f.FindAnimation("walk") != null).ToArray();
        for (var i = 0; i < 20; i++)
        {
            var person = new SceneObject("Person").Add<FigureRenderer>();
            person.Data = people[i % people.Length];
            person.Transform.Position = new(i % 10 * 1.8f - 8, i / 10 * 4 - 4, -1);
            person.Tracks!.Set(0, "walk", loop: true);
        }
        FillInterface();
    }

    /// <summary>Five lists behind masks, half scrolled, with 60 outlined texts in all.</summary>
    static void FillInterface()
    {
        var canvas = new SceneObject("Interface", null, typeof(RectTransform)).Add<Canvas>();
        (canvas.Mode, canvas.SortingOrder) = (CanvasMode.Camera, 20);
        for (var i = 0; i < 5; i++)
        {
            var panel = Add<Image>(canvas.Transform, new(i * 360 - 720, 0), new(320, 700));
            (panel.Sprite, panel.Type) = (SpriteLibrary.Find("ui/panel"), ImageType.Sliced);
            var window = Add<RectMask>(panel.Transform, default, new(260, 560));
            for (var row = 0; row < 12; row++)
            {
                var place = new Vector2(0, 300 - row * 54);
                var back = Add<Image>(window.Transform, place, new(250, 48));
                (back.Sprite, back.Type) = (SpriteLibrary.Find("ui/row"), ImageType.Sliced);
                Add<Image>(back.Transform, new(-95, 0), new(40)).Sprite = SpriteLibrary.Find("ui/icon-coin");
                var text = Add<Text>(back.Transform, new(20, 0), new(170, 40));
                (text.Content, text.FontSize) = ($"Row {row + 1}", 28);
            }
        }
    }

    static T Add<T>(Transform parent, Vector2 place, Vector2 size) where T : Component
    {
        var o = new SceneObject(typeof(T).Name, parent);
        var area = (RectTransform)o.Transform;
        (area.AnchoredPosition, area.SizeDelta) = (place, size);
        return o.Add<T>();
    }

    sealed class Turning : Behaviour
    {
        protected internal override void OnUpdate() => Transform.LocalAngles = new(0, 0, (float)Time.Now * 40);
    }

    /// <summary>Writes down the pictures that a frame consists of.</summary>
    sealed class Listener : DrawContext
    {
        public readonly List<(AtlasPage Page, SKRect Source, SKRotationScaleMatrix Place, SKColor Color)> Pictures = [];

        internal override void Submit(AtlasPage? page, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> texture, ReadOnlySpan<uint> colors, ReadOnlySpan<ushort> indices)
        {
            if (page == null)
                return;
            for (var i = 0; i + 3 < positions.Length; i += 4)
            {
                // Corners go round from the lower left; pages count from the top left.
                var (corner, side) = (positions[i + 3], positions[i + 2] - positions[i + 3]);
                var source = new SKRect(texture[i + 3].X, texture[i + 3].Y, texture[i + 1].X, texture[i + 1].Y);
                if (source.Width > 0)
                    Pictures.Add((page, source, new(side.X / source.Width, side.Y / source.Width, corner.X, corner.Y), new(colors[i])));
            }
        }
    }

    /// <summary>The same pictures in the same places, in arrays made beforehand. No text, no masks, no order among pages.</summary>
    sealed class BareLoop
    {
        readonly SKCanvas _canvas;
        readonly SKPaint _paint = new();
        readonly List<(SKImage Image, SKRect[] Sources, SKRotationScaleMatrix[] Places, SKColor[] Colors)> _runs = [];

        public BareLoop(SKCanvas canvas)
        {
            _canvas = canvas;
            var frame = new Listener();
            frame.Attach(canvas, Screen.Size);
            foreach (var camera in Camera.All)
                camera.Draw(frame);
            frame.Flush();
            Count = frame.Pictures.Count;
            foreach (var run in frame.Pictures.GroupBy(p => p.Page))
                _runs.Add((run.Key.Image, [.. run.Select(p => p.Source)], [.. run.Select(p => p.Place)], [.. run.Select(p => p.Color)]));
        }

        public int Count { get; }

        public int Pages => _runs.Count;

        public void Draw()
        {
            _canvas.ResetMatrix();
            _canvas.Clear(SKColors.Black);
            foreach (var run in _runs)
                _canvas.DrawAtlas(run.Image, run.Sources, run.Places, run.Colors, SKBlendMode.Modulate, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), _paint);
        }
    }
}
