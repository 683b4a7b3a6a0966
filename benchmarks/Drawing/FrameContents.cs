using System.Linq;
using Engine;
using SkiaSharp;

namespace Benchmarks.Drawing;

/// <summary>The pictures that the present frame consists of, cut to what can be seen of them, and the letters of its texts.</summary>
sealed class FrameContents : DrawContext
{
    /// <summary>A picture goes from a page to a corner of the frame, from where its two sides run.</summary>
    public readonly record struct Placed(AtlasPage Page, SKRect Source, Vector2 Corner, Vector2 Right, Vector2 Down, uint Color);

    readonly SKCanvas _canvas;

    FrameContents(SKCanvas canvas) => _canvas = canvas;

    public List<Placed> Pictures { get; } = [];

    public HashSet<AtlasPage> Pages { get; } = [];

    /// <summary>How often the engine hands over what it has gathered.</summary>
    public int Calls { get; private set; }

    internal override bool UsesParts => false;

    public static FrameContents Of((int Width, int Height) size)
    {
        using var listener = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var frame = new FrameContents(listener.Canvas);
        frame.Attach(listener.Canvas, Screen.Size);
        foreach (var camera in Camera.All)
            camera.Draw(frame);
        frame.Flush();
        frame.AddLetters();
        return frame;
    }

    internal override void Submit(AtlasPage? page, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> texture,
        ReadOnlySpan<uint> colors, ReadOnlySpan<ushort> indices)
    {
        Calls++;
        if (page == null)
            return;
        Pages.Add(page);
        var clip = _canvas.DeviceClipBounds;
        for (var i = 0; i + 3 < positions.Length; i += 4)
        {
            // Corners go round from the lower left; pages count from the top left.
            var (from, to) = (texture[i + 3], texture[i + 1]);
            if (from == to)
                to += Vector2.One;   // plain white
            var corner = positions[i + 3];
            Add(new(page, new(from.X, from.Y, to.X, to.Y), corner, positions[i + 2] - corner, positions[i] - corner, colors[i]), clip);
        }
    }

    void Add(in Placed p, SKRectI clip)
    {
        if (p.Right.Y != 0 || p.Down.X != 0 || p.Right.X <= 0 || p.Down.Y <= 0)
        {
            Pictures.Add(p);
            return;
        }
        var whole = new SKRect(p.Corner.X, p.Corner.Y, p.Corner.X + p.Right.X, p.Corner.Y + p.Down.Y);
        var seen = SKRect.Intersect(whole, clip);
        if (seen.IsEmpty)
            return;
        var scale = new Vector2(p.Source.Width / whole.Width, p.Source.Height / whole.Height);
        var left = p.Source.Left + (seen.Left - whole.Left) * scale.X;
        var top = p.Source.Top + (seen.Top - whole.Top) * scale.Y;
        var source = SKRect.Create(left, top, seen.Width * scale.X, seen.Height * scale.Y);
        Pictures.Add(p with { Source = source, Corner = new(seen.Left, seen.Top), Right = new(seen.Width, 0), Down = new(0, seen.Height) });
    }

    /// <summary>A sprite font has one picture for each letter with its rim. Which one does not matter to its speed.</summary>
    void AddLetters()
    {
        var page = Pages.First(p => p.White != null);
        var white = SKRect.Create(page.White!.Value.X, page.White.Value.Y, 1, 1);
        foreach (var text in Scenes.Roots.SelectMany(r => r.GetAllInChildren<Text>()))
        {
            if (!text.IsActiveAndEnabled || text.Canvas is not { } canvas || text.GetInParents<CanvasGroup>() is { Alpha: 0 })
                continue;
            var matrix = canvas.ViewCamera?.GetMatrix(Size) ?? new Matrix3x2(1, 0, 0, -1, 0, Size.Y);
            var mask = text.GetInParents<RectMask>();
            var clip = mask == null ? _canvas.DeviceClipBounds : ToPixels(mask.Area, mask.Area.Rect.Min, mask.Area.Rect.Max, matrix);
            for (var i = 0; i < text.Vertices.Length; i += 4)
            {
                var box = ToPixels(text.Area, text.Vertices[i], text.Vertices[i + 2], matrix);
                if (box.Width > 0 && box.Height > 0)
                    Add(new(page, white, new(box.Left, box.Top), new(box.Width, 0), new(0, box.Height), text.Color.ToArgb()), clip);
            }
        }
    }

    static SKRectI ToPixels(RectTransform area, Vector2 min, Vector2 max, Matrix3x2 camera)
    {
        Vector2 Place(Vector2 local) => Vector2.Transform(area.ToWorldPoint(new(local, 0)).AsVector2(), camera);
        var (low, high) = (Place(min), Place(max));
        return new((int)low.X, (int)high.Y, (int)high.X, (int)low.Y);
    }
}
