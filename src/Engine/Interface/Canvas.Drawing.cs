namespace Engine;

// What a canvas draws is kept as a flat list, in order, and collected anew only when its tree has changed.
public sealed partial class Canvas
{
    /// <summary>An entry of the list: a graphic, or something of the world that stands on the canvas, such as an effect.</summary>
    readonly record struct Item(Graphic? Graphic, Renderer? Renderer, Canvas Canvas, int Group, int Clip)
    {
        public bool IsIn(Rect view)
        {
            if (Graphic != null)
                return Graphic.IsIn(view);
            var bounds = Renderer!.Bounds;
            var (min, max) = (bounds.Min, bounds.Max);
            return max.X > view.X && min.X < view.XMax && max.Y > view.Y && min.Y < view.YMax;
        }
    }

    struct GroupNode
    {
        public CanvasGroup Group;
        public int Outer;
        public float Alpha;
        public Color Tint;
        public bool Blocks;
    }

    struct ClipNode
    {
        public MaskBase Mask;
        public int Outer;

        /// <summary>The part of the world that can be seen through the mask and all masks around it.</summary>
        public Rect Visible;
    }

    static readonly Rect Everything = new(-1e7f, -1e7f, 2e7f, 2e7f);

    readonly List<Item> _items = [];
    readonly List<int> _openClips = [];
    GroupNode[] _groups = new GroupNode[4];
    ClipNode[] _clips = new ClipNode[4];
    int _groupCount, _clipCount;
    int _collectedVersion = -1;

    public override Bounds Bounds => Area.ToWorldBounds(Area.Rect);

    protected internal override void Draw(DrawContext context)
    {
        var camera = context.Camera;
        if (Mode != CanvasMode.World && camera != ViewCamera)
            return;
        if (camera?.Skips?.Invoke(this) == true)
            return;
        // A nested canvas is drawn with those around it, but for cameras that see only the layer of the inner one.
        if (IsDrawnByOuter(camera))
            return;
        Prepare();
        var (space, tint) = (context.Matrix, context.Tint);
        var view = camera != null && camera.Transform.Rotation.IsIdentity ? camera.View : Everything;
        for (var i = 0; i < _items.Count; i++)
        {
            var item = _items[i];
            var (graphic, _, canvas, group, clip) = item;
            var alpha = _groups[group].Alpha;
            if (alpha <= 0 || !item.IsIn(clip < 0 ? view : _clips[clip].Visible))
                continue;
            if (canvas != this && camera?.SeesLayer(canvas.SceneObject.Layer) == false)
                continue;
            if (_openClips.Count == 0 ? clip >= 0 : _openClips[^1] != clip)
                SwitchClip(context, space, clip);
            context.Matrix = space;
            if (graphic == null)
            {
                context.Tint = tint.WithAlpha(tint.A * alpha);
                context.Let(item.Renderer!, static (r, c) => r.Draw(c));
                continue;
            }
            context.Transform(graphic.Transform.World);
            context.Tint = tint * _groups[group].Tint * graphic.Tint.WithAlpha(graphic.Tint.A * alpha);
            context.Let(graphic, static (g, c) => g.DrawNow(c));
        }
        SwitchClip(context, space, -1);
        context.Shade(1, 1);
        (context.Matrix, context.Tint) = (space, tint);
    }

    bool IsDrawnByOuter(Camera? camera)
    {
        for (var canvas = this; !canvas.IsSheet;)
        {
            canvas = canvas.Outer!;
            if (camera == null || camera.SeesLayer(canvas.SceneObject.Layer))
                return true;
        }
        return false;
    }

    /// <summary>Leaves the masks that end before the next graphic, and enters those that begin.</summary>
    void SwitchClip(DrawContext context, in Matrix3x2 space, int clip)
    {
        while (_openClips.Count > 0 && !IsWithin(clip, _openClips[^1]))
        {
            _clips[_openClips[^1]].Mask.End(context);
            _openClips.RemoveAt(_openClips.Count - 1);
        }
        Open(context, space, clip);
    }

    void Open(DrawContext context, in Matrix3x2 space, int clip)
    {
        if (clip < 0 || (_openClips.Count > 0 && _openClips[^1] == clip))
            return;
        Open(context, space, _clips[clip].Outer);
        context.Matrix = space;
        _clips[clip].Mask.Begin(context);
        _openClips.Add(clip);
    }

    bool IsWithin(int clip, int outer)
    {
        for (; clip >= 0; clip = _clips[clip].Outer)
            if (clip == outer)
                return true;
        return false;
    }

    /// <summary>Brings the list, the opacity of the groups and the view through the masks up to date.</summary>
    void Prepare()
    {
        if (_collectedVersion != Transform.TreeVersion)
            Collect();
        for (var i = 0; i < _groupCount; i++)
        {
            ref var node = ref _groups[i];
            if (i == 0)
            {
                (node.Alpha, node.Blocks) = OuterGroups();
                node.Tint = Color.White;
            }
            else
            {
                ref var outer = ref _groups[node.Outer];
                var isFree = node.Group.IgnoreParentGroups;
                node.Alpha = node.Group.Alpha * (isFree ? 1 : outer.Alpha);
                node.Tint = node.Group.Tint * outer.Tint;
                node.Blocks = node.Group.BlocksRaycasts && (isFree || outer.Blocks);
            }
        }
        for (var i = 0; i < _clipCount; i++)
        {
            ref var node = ref _clips[i];
            var bounds = node.Mask.Area.ToWorldBounds(node.Mask.Area.Rect);
            node.Visible = Rect.FromCorners(new(bounds.Min.X, bounds.Min.Y), new(bounds.Max.X, bounds.Max.Y));
            if (node.Outer >= 0)
                node.Visible = Intersect(node.Visible, _clips[node.Outer].Visible);
        }
    }

    static Rect Intersect(Rect a, Rect b)
    {
        var min = Vector2.Max(a.Min, b.Min);
        return Rect.FromCorners(min, Vector2.Max(min, Vector2.Min(a.Max, b.Max)));
    }

    /// <summary>The groups above a canvas, with which it fades also when it sorts itself.</summary>
    (float Alpha, bool Blocks) OuterGroups()
    {
        var (alpha, blocks) = (1f, true);
        for (var t = Transform.Parent; t != null; t = t.Parent)
        {
            if (t.SceneObject.Get<CanvasGroup>() is not { Enabled: true } group)
                continue;
            alpha *= group.Alpha;
            blocks &= group.BlocksRaycasts;
            if (group.IgnoreParentGroups)
                break;
        }
        return (alpha, blocks);
    }

    void Collect()
    {
        _collectedVersion = Transform.TreeVersion;
        _items.Clear();
        (_groupCount, _clipCount) = (1, 0);
        Collect(Transform, this, 0, -1);
    }

    void Collect(Transform t, Canvas canvas, int group, int clip)
    {
        if (!t.SceneObject.IsActive)
            return;
        var components = t.SceneObject.Components;
        MaskBase? mask = null;
        var first = _items.Count;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Canvas { OverrideSorting: true, IsActiveAndEnabled: true } other when other != this:
                    _items.RemoveRange(first, _items.Count - first);
                    return;
                case Canvas { IsActiveAndEnabled: true } inner:
                    canvas = inner;
                    break;
                case CanvasGroup { Enabled: true } found:
                    if (_groupCount == _groups.Length)
                        Array.Resize(ref _groups, _groupCount * 2);
                    _groups[_groupCount] = new() { Group = found, Outer = group };
                    group = _groupCount++;
                    break;
                case MaskBase { Enabled: true } found:
                    mask = found;
                    break;
                case Graphic { IsActiveAndEnabled: true } graphic:
                    _items.Add(new(graphic, null, canvas, group, clip));
                    break;
                case Renderer { IsOnCanvas: true, IsActiveAndEnabled: true } renderer:
                    _items.Add(new(null, renderer, canvas, group, clip));
                    break;
            }
        }
        // The canvas and the group beside a graphic are that graphic's too, whichever of them was added first.
        for (var i = first; i < _items.Count; i++)
            _items[i] = _items[i] with { Canvas = canvas, Group = group };
        if (mask != null)
        {
            if (!mask.ShowsGraphic)
                _items.RemoveRange(first, _items.Count - first);
            if (_clipCount == _clips.Length)
                Array.Resize(ref _clips, _clipCount * 2);
            _clips[_clipCount] = new() { Mask = mask, Outer = clip };
            clip = _clipCount++;
        }
        for (var i = 0; i < t.ChildCount; i++)
            Collect(t.GetChild(i), canvas, group, clip);
    }

    /// <summary>Adds what the pointer meets of all that belongs to a caster.</summary>
    internal void Raycast(Raycaster caster, PointerEvent e, List<PointerHit> hits)
    {
        Prepare();
        var camera = ViewCamera;
        var world = camera?.ScreenToWorld(new(e.Position, 0)) ?? new(e.Position, 0);
        var point = new Vector2(world.X, world.Y);
        var rank = Rank;
        for (var i = _items.Count - 1; i >= 0; i--)
        {
            var (graphic, _, _, group, clip) = _items[i];
            if (graphic is not { RaycastTarget: true } || !_groups[group].Blocks || (clip >= 0 && !_clips[clip].Visible.Contains(point)))
                continue;
            if (!graphic.Area.TryToLocal(world, out var local) || !graphic.Area.Rect.Contains(local) || !graphic.Contains(local))
                continue;
            if (graphic.GetInParents<Raycaster>() != caster)
                continue;
            var order = rank + i;
            if (FindRefusal(graphic.Transform, e.Position, camera) is { } refusal)
            {
                if (refusal.SwallowsRefused)
                    hits.Add(new(graphic.SceneObject, caster, world) { IsSwallowed = true, Order = order });
                continue;
            }
            hits.Add(new(graphic.SceneObject, caster, world) { Order = order });
        }
    }

    static IRaycastFilter? FindRefusal(Transform from, Vector2 screen, Camera? camera)
    {
        for (Transform? t = from; t != null; t = t.Parent)
        {
            var components = t.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is not IRaycastFilter filter || components[i] is Behaviour { IsActiveAndEnabled: false })
                    continue;
                if (!filter.IsRaycastLocationValid(screen, camera))
                    return filter;
            }
        }
        return null;
    }

    /// <summary>
    /// The place in the drawing order, which grows with every canvas that is drawn later, with room for the graphics of each.
    /// </summary>
    internal long Rank
    {
        get
        {
            if (!IsSheet)
                return Sheet.Rank;
            var rank = 0L;
            foreach (var other in _all)
                if (other != this && other.IsSheet && IsDrawnAfter(other))
                    rank += 1 << 20;
            return rank;
        }
    }

    bool IsDrawnAfter(Canvas other)
    {
        var (camera, otherCamera) = (ViewCamera, other.ViewCamera);
        if (camera != otherCamera)
        {
            if (camera == null || otherCamera == null)
                return camera == null;
            if (camera.Depth != otherCamera.Depth)
                return camera.Depth > otherCamera.Depth;
        }
        var (order, otherOrder) = ((SortingLayer, SortingOrder), (other.SortingLayer, other.SortingOrder));
        if (order != otherOrder)
            return order.CompareTo(otherOrder) > 0;
        var (depth, otherDepth) = (Transform.World.M43, other.Transform.World.M43);
        return depth != otherDepth ? depth < otherDepth : other.Transform.ComesBefore(Transform);
    }
}
