using System.Linq;

namespace Engine;

/// <summary>
/// Drawables that are sorted among each other. The order of the last frame is kept and mended,
/// which costs next to nothing while little moves.
/// </summary>
sealed class DrawList
{
    readonly record struct Entry(Drawable Target, long Order, float Depth);

    public static readonly DrawList World = new();

    /// <summary>The number of drawables that come or go faster together than one by one.</summary>
    const int Crowd = 100;

    static readonly Comparer<Entry> _order = Comparer<Entry>.Create(static (a, b) => ComesBefore(a, b) ? -1 : ComesBefore(b, a) ? 1 : 0);

    readonly List<Entry> _entries = [];
    readonly HashSet<Drawable> _gone = [];   // taken out together, before anybody looks
    int _newcomers;

    public int Count
    {
        get
        {
            TakeOutGone();
            return _entries.Count;
        }
    }

    public Drawable this[int index] => _entries[index].Target;

    public void Add(Drawable d)
    {
        if (_gone.Contains(d))
            TakeOutGone();
        _entries.Add(new(d, 0, 0));
        _newcomers++;
    }

    public void Remove(Drawable d)
    {
        _gone.Add(d);
        if (_gone.Count > Crowd)
            TakeOutGone();
    }

    void TakeOutGone()
    {
        if (_gone.Count == 0)
            return;
        _entries.RemoveAll(e => _gone.Contains(e.Target));
        _gone.Clear();
    }

    public void Draw(DrawContext context, Camera camera)
    {
        Sort();
        for (var i = 0; i < _entries.Count; i++)
        {
            var target = _entries[i].Target;
            // A group lets through whatever the camera sees of it: a single member may be on another layer.
            if (target is not SortingGroup && !camera.Sees(target))
                continue;
            context.Begin(camera);
            context.Let(target, static (d, c) => d.Draw(c));
        }
    }

    /// <summary>Draws the canvases that no camera shows, in pixels of the screen.</summary>
    public void DrawOverlays(DrawContext context)
    {
        TakeOutGone();
        for (var i = 0; i < _entries.Count; i++)
        {
            if (_entries[i].Target is not Canvas { Mode: not CanvasMode.World, ViewCamera: null } canvas)
                continue;
            context.Begin(null);
            context.Let(canvas, static (c, to) => c.Draw(to));
        }
    }

    void Sort()
    {
        TakeOutGone();
        if (_newcomers > Crowd)
        {
            var sorted = _entries.Select(static e => Read(e.Target)).Order(_order).ToArray();
            _entries.Clear();
            _entries.AddRange(sorted);
        }
        _newcomers = 0;
        for (var i = 0; i < _entries.Count; i++)
        {
            var entry = Read(_entries[i].Target);
            var at = i;
            while (at > 0 && ComesBefore(entry, _entries[at - 1]))
            {
                _entries[at] = _entries[at - 1];
                at--;
            }
            _entries[at] = entry;
        }
    }

    static Entry Read(Drawable d) => new(d, (long)d.SortingLayer << 32 | (uint)(d.SortingOrder ^ int.MinValue), d.Transform.World.M43);

    static bool ComesBefore(in Entry a, in Entry b)
    {
        if (a.Order != b.Order)
            return a.Order < b.Order;
        if (a.Depth != b.Depth)
            return a.Depth > b.Depth;
        // Sheets of the interface keep the order of the tree, whichever was shown first.
        return a.Target is Canvas && b.Target is Canvas && a.Target.Transform.ComesBefore(b.Target.Transform);
    }

    public void Clear()
    {
        _entries.Clear();
        _gone.Clear();
    }
}
