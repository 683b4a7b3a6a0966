using System.IO;
using System.Linq;
using Engine;
using Game.Level;

namespace Benchmarks.Drawing;

/// <summary>
/// A frame as full as play gets, drawn in turn with another framework's sprite batch that draws the same pictures from one
/// atlas. Whatever else the computer does slows both alike.
/// </summary>
static class BusyFrame
{
    const int Warming = 4, Frames = 60;
    const int LongestStart = 90;   // seconds until a level is played, of a game that runs faster than it can load

    /// <param name="scene">Another scene to measure, by the name by which it can be drawn.</param>
    public static void Run(string? scene = null)
    {
        Log.Sink = line => Console.WriteLine(line.Text);
        MainThread.Enter();   // where the tasks of the scene resume
        foreach (var part in (string[])["Framework", "Services", "Game", "DevTools"])
            ContentTypes.IncludeWithReferences(System.Reflection.Assembly.Load(part));
        // A new player's folder, for the game may be running in the usual one.
        (DataFolders.Player, DataFolders.Cache) = (Directory.CreateTempSubdirectory("restaurant-frame-").FullName, DataFolders.Cache);
        SpriteBatchRival? rival = null;
        foreach (var size in ((int, int)[])[(1280, 720), (1920, 1080)])
            Measure(scene, size, ref rival);
        Directory.Delete(DataFolders.Player, recursive: true);
    }

    static void Measure(string? scene, (int Width, int Height) size, ref SpriteBatchRival? rival)
    {
        using var window = new GameWindow("Busy frame", size);
        if (scene == null)
            Fill();
        else if (Drawables.Open(scene))
            PlayUntilBusy(window);
        else
            return;
        Settle(window);
        SpriteLibrary.Gather();
        Settle(window);
        var frame = FrameContents.Of(size);
        rival ??= new();
        rival.Take(frame);

        var update = new Times();
        var submit = new Times();
        var draw = new Times();
        var other = new Times();
        // Frame by frame, so that both meet the same moments of a busy machine. Both draw each frame twice, and only the second time
        // counts: the first one finds the processors' memory full of the other's pictures.
        for (var i = -Warming; i < Frames; i++)
        {
            if (i == 0)
                foreach (var times in (Times[])[update, submit, draw, other])
                    times.Clear();
            Graphics.Target = null;
            update.Add(static () => GameLoop.Tick(1.0 / 60));
            Graphics.Target = window.Surface;
            Finish();
            submit.Add(Graphics.DrawFrame);
            Finish();
            draw.Add(static () =>
            {
                Graphics.DrawFrame();
                Finish();
            });
            rival.Draw(new());
            rival.Draw(other);
        }
        var length = draw.MiddleShareOf(other);
        var work = draw.Work / other.Work;
        Console.WriteLine($"""
            {size.Width} x {size.Height}: {frame.Pictures.Count} pictures in {frame.Calls} calls from {frame.Pages.Count} pages
                                milliseconds   of the processors   bytes allocated
            update             {update}
            draw, submitting   {submit}
            draw, finished     {draw}
            sprite batch       {other}
            drawing takes {length:0.00} times as long as the sprite batch, and {work:0.00} times its work
            """);
        Photographer.NextFile = $"output/busy-frame-{size.Height}.png";
        window.RunFrame(1.0 / 60);
        Graphics.Target = null;
    }

    /// <summary>Half a minute of a level brings as many guests as it has places. What is no level has begun by then, too.</summary>
    static void PlayUntilBusy(GameWindow window)
    {
        Play(window, LongestStart, static () => GameSessionContext.Running?.State == SessionState.Play);
        Play(window, 30, static () => false);
    }

    static void Play(GameWindow window, int seconds, Func<bool> isEnough)
    {
        for (var frame = 0; frame < seconds * 60 && !isEnough(); frame++)
            if (frame % 20 == 0)
                window.RunFrame(1.0 / 60);
            else
                GameLoop.Tick(1.0 / 60);
    }

    static void Settle(GameWindow window)
    {
        for (var i = 0; i < 30 || PictureLoader.IsBusy; i++)
            window.RunFrame(1.0 / 60);
    }

    static void Finish() => Graphics.Gpu?.Flush(true, true);

    static void Fill()
    {
        Engine.Random.Seed(1);
        Drawables.AddCamera();
        var background = new SceneObject("Background").Add<SpriteRenderer>();
        (background.Sprite, background.SortingOrder) = (SpriteLibrary.Find("cafe/wall"), -10);
        background.Transform.LocalScale = new(2);
        var equipment = SpriteLibrary.PathsIn("cafe").Where(p => p.Contains("machine") || p.Contains("table"));
        var things = SpriteLibrary.PathsIn("items").Concat(equipment).ToArray();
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
        particles.SortingOrder = 5;
        particles.Emission.Rate = 100;
        particles.Main.StartLifetime = new(3);
        particles.Main.StartSize = new(0.3f);
        particles.Main.StartSpeed = new(1, 3);
        var figures = Assets.PathsIn("skeletons").Select(Assets.Find<FigureData>).OfType<FigureData>();
        var people = figures.Where(f => f.FindAnimation("walk") != null).ToArray();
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
}
