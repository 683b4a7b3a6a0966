namespace Engine;

/// <summary>
/// A rectangle of the interface. Its corners hang on two anchors, fractions of the parent's rectangle;
/// with both at one point it keeps its size, with them apart it stretches along.
/// </summary>
public sealed class RectTransform : Transform
{
    [Authored] Vector2 _anchorMin = new(0.5f), _anchorMax = new(0.5f), _pivot = new(0.5f);
    [Authored] Vector2 _anchoredPosition, _sizeDelta = new(100);
    [Authored] float _depth;
    Rect _rect = new(-50, -50, 100, 100);
    Vector4? _margins;   // left, top, right, bottom

    /// <summary>The rectangle around the pivot, in this object's own space.</summary>
    public Rect Rect => _rect;

    public Vector2 AnchorMin { get => _anchorMin; set => Change(ref _anchorMin, value); }

    public Vector2 AnchorMax { get => _anchorMax; set => Change(ref _anchorMax, value); }

    /// <summary>The point, as a fraction of the own size, that is placed and turned about.</summary>
    public Vector2 Pivot { get => _pivot; set => Change(ref _pivot, value); }

    /// <summary>The place of the pivot relative to the anchors.</summary>
    public Vector2 AnchoredPosition { get => _anchoredPosition; set => Change(ref _anchoredPosition, value); }

    /// <summary>How much larger the rectangle is than the anchored part of the parent.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Change(ref _sizeDelta, value); }

    /// <summary>The lower left corner relative to its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var grown = value - OffsetMin;
            _sizeDelta -= grown;
            _anchoredPosition += grown * (Vector2.One - _pivot);
            Refresh();
        }
    }

    /// <summary>The upper right corner relative to its anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var grown = value - OffsetMax;
            _sizeDelta += grown;
            _anchoredPosition += grown * _pivot;
            Refresh();
        }
    }

    /// <summary>Gives the rectangle a size under the present anchors; the pivot stays where it is.</summary>
    public void SetSize(Vector2 size) => SizeDelta = size - ParentRect.Size * (_anchorMax - _anchorMin);

    public void SetWidth(float width) => SetSize(new(width, _rect.Height));

    public void SetHeight(float height) => SetSize(new(_rect.Width, height));

    /// <summary>Stretches over the whole parent, with a margin.</summary>
    public void Fill(float margin = 0)
    {
        _margins = new(margin);
        OnPlaced();
    }

    /// <summary>Puts one axis (0 or 1) at a distance from the left or the top edge of the parent, in one change.</summary>
    internal void PlaceAlong(int axis, float start, float size)
    {
        if (axis == 0)
        {
            _anchorMin.X = 0;
            _anchorMax.X = 0;
            _sizeDelta.X = size;
            _anchoredPosition.X = start + size * _pivot.X;
        }
        else
        {
            _anchorMin.Y = 1;
            _anchorMax.Y = 1;
            _sizeDelta.Y = size;
            _anchoredPosition.Y = -start - size * (1 - _pivot.Y);
        }
        Refresh();
    }

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        corners[0] = ToWorldPoint(new(_rect.X, _rect.Y, 0));
        corners[1] = ToWorldPoint(new(_rect.X, _rect.YMax, 0));
        corners[2] = ToWorldPoint(new(_rect.XMax, _rect.YMax, 0));
        corners[3] = ToWorldPoint(new(_rect.XMax, _rect.Y, 0));
    }

    Rect ParentRect => (Parent as RectTransform)?._rect ?? default;

    private protected override Vector3 GetLocalPosition() => new(AnchorPoint + _anchoredPosition, _depth);

    private protected override void SetLocalPosition(Vector3 position)
    {
        _depth = position.Z;
        _anchoredPosition = new Vector2(position.X, position.Y) - AnchorPoint;
    }

    Vector2 AnchorPoint
    {
        get
        {
            var area = ParentRect;
            return area.Min + area.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
        }
    }

    private protected override void OnPlaced()
    {
        if (_margins is { } m)
        {
            _margins = null;
            (_anchorMin, _anchorMax) = (Vector2.Zero, Vector2.One);
            _sizeDelta = new(-m.X - m.Z, -m.Y - m.W);
            _anchoredPosition = new Vector2(m.X, m.W) + _sizeDelta * _pivot;
        }
        Refresh();
    }

    /// <summary>
    /// Reads the shorthands. "anchor" is a point or two ("0 0 1 1"), or words such as "top left", "stretch", "stretch bottom";
    /// "position" is relative to it; "size" is the size beyond the anchors; "fill" is a margin to the parent,
    /// one number or left, top, right, bottom.
    /// </summary>
    public override bool Read(string name, string value)
    {
        switch (name)
        {
            case "anchor":
                var a = value.AsSpan().ContainsAnyInRange('a', 'z') ? AnchorWords(value) : ContentValues.Numbers(value, 2, 4);
                _anchorMin = new(a[0], a[1]);
                _anchorMax = a.Length == 4 ? new(a[2], a[3]) : _anchorMin;
                return true;
            case "position":
                var p = ContentValues.Numbers(value, 2, 3);
                _anchoredPosition = new(p[0], p[1]);
                _depth = p.Length > 2 ? p[2] : 0;
                return true;
            case "size":
                var s = ContentValues.Numbers(value, 2, 2);
                _sizeDelta = new(s[0], s[1]);
                return true;
            case "fill":
                var m = ContentValues.Numbers(value, 1, 4);
                // Applied when the pivot is known too, whatever the order of the attributes.
                _margins = m.Length == 4 ? new(m[0], m[1], m[2], m[3]) : new(m[0]);
                return true;
            default:
                return base.Read(name, value);
        }
    }

    static float[] AnchorWords(string words)
    {
        float[] a = [0.5f, 0.5f, 0.5f, 0.5f];
        var stretches = false;
        foreach (var word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word.ToLowerInvariant())
            {
                case "left": (a[0], a[2]) = (0, 0); break;
                case "right": (a[0], a[2]) = (1, 1); break;
                case "bottom": (a[1], a[3]) = (0, 0); break;
                case "top": (a[1], a[3]) = (1, 1); break;
                case "center" or "middle": break;
                case "stretch": stretches = true; break;
                default: throw new FormatException($"\"{word}\" is no anchor; there are left, right, top, bottom, center, stretch");
            }
        }
        if (!stretches)
            return a;
        // "stretch top" runs along the top edge, "stretch" alone fills both ways.
        var (free, freeY) = (a[0] == 0.5f, a[1] == 0.5f);
        if (free)
            (a[0], a[2]) = (0, 1);
        if (freeY)
            (a[1], a[3]) = (0, 1);
        return a;
    }

    void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Refresh();
    }

    void Refresh()
    {
        MarkMoved();
        var size = ParentRect.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        var rect = new Rect(-_pivot.X * size.X, -_pivot.Y * size.Y, size.X, size.Y);
        if (rect == _rect)
            return;
        var resized = rect.Size != _rect.Size;
        _rect = rect;
        for (var i = 0; i < ChildCount; i++)
            (GetChild(i) as RectTransform)?.Refresh();
        if (resized)
            SceneObject.Tell(static c => c.OnRectChanged(), below: false);
    }
}
