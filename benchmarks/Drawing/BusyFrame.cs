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

    public static void Run()
    {
        Log.Sink = line => Console.WriteLine(line.Text);
        using var window = new GameWindow("Busy frame", 1280, 720);
        Fill();
        for (var i = 0; i < 200 || PictureLoader.IsBusy; i++) window.RunFrame(1.0 / 60);
        var surface = window.Surface;

        var update = Measure(static () => GameLoop.Tick(1.0 / 60), out var updateBytes);
        Graphics.Target = surface;
        var submit = Measure(Graphics.DrawFrame, out var drawBytes, after: Finish);
        var draw = Measure(static () =>
        {
            Graphics.DrawFrame();
            Finish();
        }, out _);
        var bare = new BareLoop(surface.Canvas);
        var bareSubmit = Measure(bare.Draw, out _, after: Finish);
        var bareDraw = Measure(() =>
        {
            bare.Draw();
            Finish();
        }, out _);
        Graphics.Target = null;

        Console.WriteLine($"""
            update            {update,7:0.000} ms   {updateBytes} bytes a frame
            draw, submitting  {submit,7:0.000} ms   {drawBytes} bytes a frame
            draw, finished    {draw,7:0.000} ms
            bare, submitting  {bareSubmit,7:0.000} ms   {bare.Count} pictures on {bare.Pages} pages
            bare, finished    {bareDraw,7:0.000} ms
            drawing takes {draw / bareDraw:0.00} times the bare loop, the update {update / bareDraw:0.00} of it
            """);
    }

    static void Finish() => Graphics.Gpu?.Flush(true, true);

    /// <summary>The median, which one hiccup of the machine does not move.</summary>
    static double Measure(Action work, out long bytes, Action? after = null)
    {
        var times = new double[Frames];
        for (var i = 0; i < 60; i++) work();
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
            if (i % 3 == 0) thing.Color = new(1, 1, 1, 0.6f);
            thing.SceneObject.Add<Turning>();
        }
        var particles = new SceneObject("Particles").Add<ParticleSystem>();
        particles.Sprite = SpriteLibrary.Find("fx/sparkle");
        (particles.Main.StartLifetime, particles.Main.StartSize, particles.Emission.Rate, particles.SortingOrder) = (new(3), new(0.3f), 100, 5);
        particles.Main.StartSpeed = new(1, 3);
    }

    sealed class Turning : Behaviour
    {
        protected internal override void OnUpdate() => Transform.LocalAngles = new(0, 0, (float)Time.Now * 40);
    }

    /// <summary>The same sprites in the same places, in arrays made beforehand.</summary>
    sealed class BareLoop
    {
        readonly SKCanvas _canvas;
        readonly SKPaint _paint = new();
        readonly List<(SKImage Image, SKRect[] Sources, SKRotationScaleMatrix[] Places, SKColor[] Colors)> _runs = [];

        public BareLoop(SKCanvas canvas)
        {
            _canvas = canvas;
            var camera = Camera.Main!.GetMatrix(Screen.Size);
            var pictures = new List<(AtlasPage Page, SKRect Source, SKRotationScaleMatrix Place, SKColor Color)>();
            foreach (var r in Scenes.FindAll<SpriteRenderer>().OrderBy(r => r.SortingOrder).ThenByDescending(r => r.Transform.Position.Z))
                pictures.Add(Place(r.Sprite!, new Matrix3x2(r.Transform.World.M11, r.Transform.World.M12, r.Transform.World.M21, r.Transform.World.M22,
                    r.Transform.World.M41, r.Transform.World.M42) * camera, r.Sprite!.PixelsPerUnit, r.Color));
            foreach (var system in Scenes.FindAll<ParticleSystem>())
            {
                var particles = new Particle[system.ParticleCount];
                system.GetParticles(particles);
                foreach (var p in particles)
                    pictures.Add(Place(system.Sprite!, Matrix3x2.CreateTranslation(p.Position) * camera, system.Sprite!.Size.X / p.StartSize.X, p.StartColor));
            }
            Count = pictures.Count;
            foreach (var run in pictures.GroupBy(p => p.Page))
                _runs.Add((run.Key.Image, [.. run.Select(p => p.Source)], [.. run.Select(p => p.Place)], [.. run.Select(p => p.Color)]));
        }

        public int Count { get; }

        public int Pages => _runs.Count;

        static (AtlasPage, SKRect, SKRotationScaleMatrix, SKColor) Place(Sprite sprite, Matrix3x2 matrix, float pixelsPerUnit, Color color)
        {
            var (source, covered) = (sprite.Picture.Source, sprite.Picture.Covered);
            var corner = Vector2.Transform(new Vector2(covered.X - sprite.Pivot.X, covered.YMax - sprite.Pivot.Y) / pixelsPerUnit, matrix);
            var scale = covered.Width / source.Z / pixelsPerUnit;
            return (sprite.Picture.Page!, SKRect.Create(source.X, source.Y, source.Z, source.W),
                new(matrix.M11 * scale, matrix.M12 * scale, corner.X, corner.Y), new SKColor(color.ToArgb()));
        }

        public void Draw()
        {
            _canvas.ResetMatrix();
            _canvas.Clear(SKColors.Black);
            foreach (var run in _runs)
                _canvas.DrawAtlas(run.Image, run.Sources, run.Places, run.Colors, SKBlendMode.Modulate, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), _paint);
        }
    }
}
