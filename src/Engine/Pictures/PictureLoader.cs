using System.Collections.Concurrent;
using System.Diagnostics;
using System.Linq;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Makes the pixels of pictures on other threads and puts them into place between frames.
/// What is asked for together comes to lie together.
/// </summary>
static class PictureLoader
{
    /// <summary>The window's height at which a picture has one pixel for each unit of its drawing.</summary>
    const float ReferenceHeight = 1080;

    /// <summary>How many times as many pixels the window needs before pictures are made anew.</summary>
    public const float TooCoarse = 1.2f;

    /// <summary>Milliseconds of a frame after which the next page has to wait for the next frame.</summary>
    const double LongestPlacing = 3;

    /// <summary>How much of the work on a picture is drawing it; the rest is to put it into its place.</summary>
    const float DrawingShare = 0.9f;

    /// <summary>The number of new pictures from which on it is worth the work to lay all of them anew.</summary>
    const int WorthGathering = 50;

    /// <summary>
    /// Milliseconds for which the graphics card keeps what nobody uses: it has made much on the way, such as soft shadows.
    /// </summary>
    const long LongestUnused = 5000;

    /// <summary>Seconds after which the pixels of enlarged pictures go if nobody shows them any more: their window has closed.</summary>
    const float EnlargedSeconds = 20;

    /// <summary>Values of <see cref="Picture.LastWanted"/> that mark a picture as released.</summary>
    const int Released = -2, ReleasedUnlessShown = -3;

    static readonly List<Picture> _asked = [], _known = [];
    static readonly ConcurrentQueue<(AtlasPacker.Packed Page, uint Texture)> _done = new();
    static readonly List<AtlasPage> _retired = [];
    static readonly List<(Behaviour Shown, Sprite Sprite)> _woken = [], _unseen = [];
    static readonly List<Task> _running = [];
    static float _scale;
    static int _scattered;
    static bool _hasReleased, _isCalm;
    static double _nextRelease;

    static PictureLoader() => GameLoop.OnReset(Reset);

    /// <summary>A number that goes up whenever the pictures are laid anew.</summary>
    public static int Season { get; private set; }

    /// <summary>
    /// A number that goes up whenever pictures may go. Whoever needs some that he does not draw all the time asks for them again.
    /// </summary>
    public static int Changes { get; private set; }

    public static bool IsBusy => _woken.Count > 0 || _asked.Count > 0 || _running.Count > 0 || !_done.IsEmpty;

    /// <summary>
    /// The part of the work on all asked pictures that is done. They come into place together, long after the first of them was drawn.
    /// </summary>
    public static float Progress
    {
        get
        {
            if (!IsBusy)
                return 1;
            var done = 0f;
            foreach (var picture in _known)
                done += picture.Page != null ? 1 : picture.IsDrawn ? DrawingShare : 0;
            return done / (_known.Count + _woken.Count);
        }
    }

    public static void Ask(Picture picture)
    {
        picture.LastWanted = Season;
        if (picture.IsAsked || picture.Origin == null)
            return;
        picture.IsAsked = true;
        _asked.Add(picture);
        _known.Add(picture);
    }

    /// <summary>
    /// Notes that somebody has woken who shows the sprite. Who is hidden again before the frame is drawn, as windows are that are only
    /// loaded, gets his picture when the others have been gathered.
    /// </summary>
    public static void Expect(Behaviour shown, Sprite sprite) => _woken.Add((shown, sprite));

    /// <summary>
    /// Lays everything anew, side by side on a few large pages, so that a frame is drawn in fewer steps, and forgets what nobody
    /// has wanted since the time before last. It costs one frame some milliseconds, so call it when little moves.
    /// </summary>
    public static void Gather()
    {
        _isCalm = true;
        if (_scattered < WorthGathering || IsBusy)
            return;
        Forget(static picture => picture.LastWanted < Season - 1);
        Season++;
        Changes++;
        _scattered = 0;
        Send([.. _known.Where(static picture => !picture.IsEnlarged && !AtlasPacker.IsAlone(picture))], AtlasPacker.LargestPage);
    }

    /// <summary>Lets a picture go as soon as no pictures are being made, unless somebody has drawn it again by then.</summary>
    public static void Release(Picture picture)
    {
        picture.LastWanted = Released;
        _hasReleased = true;
    }

    /// <summary>Lets a picture go that others may show too: they have a frame's time to ask for it.</summary>
    public static void ReleaseUnlessShown(Picture picture)
    {
        picture.LastWanted = ReleasedUnlessShown;
        Changes++;
        _hasReleased = true;
    }

    static void Forget(Predicate<Picture> isOver) => _known.RemoveAll(picture =>
    {
        if (picture.IsKept || !isOver(picture))
            return false;
        picture.Leave();
        picture.IsAsked = false;
        return true;
    });

    /// <summary>Places what is ready and sends out what was asked for. Called once a frame.</summary>
    public static void Update()
    {
        if (_hasReleased && !IsBusy)
        {
            _hasReleased = false;
            Forget(static picture => picture.LastWanted == Released);
            foreach (var picture in _known)
                if (picture.LastWanted == ReleasedUnlessShown)
                    Release(picture);
        }
        ReleaseEnlarged();
        DisposeRetired();
        Graphics.Gpu?.PurgeUnusedResources(LongestUnused);   // else it would keep up to a gigabyte
        FollowWindow();
        AskForWoken();
        if (_asked.Count > 0)
            Send();
        if (_running.RemoveAll(static t => t.IsCompleted) > 0 && _running.Count == 0)
            PictureCache.Release();
        var start = Stopwatch.GetTimestamp();
        while (_done.TryDequeue(out var made))
        {
            Place(made.Page, made.Texture);
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > LongestPlacing)
                break;
        }
    }

    static void ReleaseEnlarged()
    {
        if (Time.UnscaledNow < _nextRelease)
            return;
        _nextRelease = Time.UnscaledNow + EnlargedSeconds;
        foreach (var picture in _known)
            if (picture.IsEnlarged)
                ReleaseUnlessShown(picture);
    }

    static void AskForWoken()
    {
        foreach (var (shown, sprite) in _woken)
            if (shown.IsActiveAndEnabled)
                sprite.Prepare();
            else
                _unseen.Add((shown, sprite));
        _woken.Clear();
        if (!_isCalm || IsBusy)
            return;
        _isCalm = false;
        foreach (var (shown, sprite) in _unseen)
            if (shown.IsAlive())
                sprite.Prepare();
        _unseen.Clear();
    }

    /// <summary>Lets a page go that all pictures have left, before the next frame: what is being drawn may still lie on it.</summary>
    public static void Retire(AtlasPage page) => _retired.Add(page);

    static void DisposeRetired()
    {
        if (_retired.Count == 0)
            return;
        var anyLarge = _retired.Exists(static page => Math.Max(page.Image.Width, page.Image.Height) > AtlasPacker.UsualPage);
        foreach (var page in _retired)
            page.Dispose();
        _retired.Clear();
        if (Graphics.Gpu is not { } card)
            return;
        card.PurgeUnlockedResources(scratchResourcesOnly: true);
        if (anyLarge)
            EndPasses(card);
    }

    /// <summary>
    /// Mesa's renderer without a graphics card draws in passes, up to 63 at a time, and keeps the pages that one has read until as many
    /// wait in line again: minutes, or for ever. So a slow pass lets empty ones wait behind it. One too many, and they would all have to
    /// wait from then on.
    /// </summary>
    static void EndPasses(GRContext card)
    {
        const int size = 256, slowness = 500, passes = 60;
        using var one = SKSurface.Create(card, false, new SKImageInfo(size, size));
        using var other = SKSurface.Create(card, false, new SKImageInfo(size, size));
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha(1) };
        for (var i = 0; i < slowness; i++)
            one.Canvas.DrawRect(0, 0, size, size, paint);
        card.Flush();
        for (var i = 0; i < passes; i++)
        {
            (i % 2 == 0 ? other : one).Canvas.Clear();
            card.Flush();
        }
    }

    /// <summary>Waits until every picture that was asked for is in its place.</summary>
    public static void Finish()
    {
        if (_asked.Count > 0)
            Send();
        Task.WaitAll([.. _running]);
        _running.Clear();
        while (_done.TryDequeue(out var made))
            Place(made.Page, made.Texture);
    }

    /// <summary>Brings all pictures to the graphics card, and lets the window show something else whenever a frame is over.</summary>
    public static void Upload(Action showNow)
    {
        var start = Stopwatch.GetTimestamp();
        foreach (var picture in _known)
        {
            _ = picture.Page?.Shader;
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds < LongestPlacing)
                continue;
            showNow();
            start = Stopwatch.GetTimestamp();
        }
    }

    static void FollowWindow()
    {
        var needed = ScaleFor(Screen.Height);
        if (_scale == 0 || needed <= _scale * TooCoarse || IsBusy)
            return;
        _scale = needed;
        foreach (var picture in _known)
            _asked.Add(picture);
    }

    /// <summary>The scale of pictures for a window, in steps, so that windows of nearly the same size share their pictures.</summary>
    static float ScaleFor(int height) => Math.Clamp(MathF.Ceiling(height / ReferenceHeight * 4 - 0.01f) / 4, 0.5f, 4);

    static void Send()
    {
        if (_scale == 0)
            _scale = ScaleFor(Screen.Height);
        _scattered += _asked.Count;
        foreach (var batch in _asked.GroupBy(static picture => picture.IsEnlarged))
            Send([.. batch], AtlasPacker.UsualPage);   // what goes sooner has pages of its own
        _asked.Clear();
    }

    static void Send(Picture[] batch, int largestPage)
    {
        var scale = _scale;
        _running.Add(Task.Run(() => Make(batch, scale, largestPage)));
    }

    static void Make(Picture[] batch, float scale, int largestPage)
    {
        var made = new List<(Picture, Raster)>(batch.Length);
        var workers = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount - 1) };
        Parallel.ForEach(Partitioner.Create(batch, EnumerablePartitionerOptions.NoBuffering), workers, picture =>
        {
            var raster = MakeOne(picture.Origin!, scale * picture.Detail);
            picture.IsDrawn = true;
            lock (made)
                made.Add((picture, raster));
        });
        AtlasPacker.Pack(made, largestPage, static page => _done.Enqueue((page, Graphics.Loader?.Upload(page.Image) ?? 0)));
        PictureCache.Save();
    }

    static Raster MakeOne(PictureOrigin origin, float scale)
    {
        try
        {
            return PictureCache.GetOrDraw(origin, scale);
        }
        catch (Exception e)
        {
            Log.Error($"content/art/{origin.Drawing.Name}.svg: {origin} cannot be drawn: {e.Message}");
            var size = origin.Drawing.Size;
            return Raster.Draw(SpriteLibrary.Missing.Picture.Origin!, scale) with { Covered = new(0, 0, size.X, size.Y) };
        }
    }

    static void Place(AtlasPacker.Packed packed, uint texture)
    {
        var image = packed.Image;
        if (texture != 0)
        {
            image = CardLoader.Take(Graphics.Gpu!, texture, image.Width, image.Height);
            packed.Image.Dispose();
        }
        var page = new AtlasPage(image, packed.White);
        if (Graphics.Gpu != null)
            _ = page.Shader;   // goes to the graphics card now, not in the middle of drawing
        foreach (var (picture, source, covered, parts) in packed.Placements)
            picture.Place(page, source, covered, parts);
    }

    static void Reset()
    {
        _asked.Clear();
        Finish();
        foreach (var picture in _known)
        {
            picture.Leave();
            picture.IsAsked = false;
        }
        DisposeRetired();
        _known.Clear();
        _woken.Clear();
        _unseen.Clear();
        _isCalm = false;
        _nextRelease = 0;
        _scale = 0;
        _scattered = 0;
    }
}
