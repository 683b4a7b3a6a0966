using SkiaSharp;

namespace Engine;

/// <summary>
/// One figure at work: its pose, what its parts show, and its colours. Animators and <see cref="FigureTracks"/> lay
/// animations over each other on its layers; the pose is put together when the figure is drawn.
/// </summary>
public sealed class Figure
{
    /// <summary>A layer of a figure: an animation that lies over those of the layers before it.</summary>
    internal sealed class Layer(int boneCount)
    {
        /// <summary>The figure's look up to this layer, now and when the present change began.</summary>
        public readonly BonePose[] Shown = new BonePose[boneCount], Before = new BonePose[boneCount];

        /// <summary>Parts that the layer has moved since it last came to rest.</summary>
        public readonly bool[] IsMoved = new bool[boneCount];

        public FigureAnimation? Animation;
        public float Time;
        public float Weight = 1;
    }

    readonly FigureShape _shape;
    readonly List<Layer> _layers = [];
    readonly BonePose[] _pose;
    readonly Matrix3x2[] _places;
    readonly string?[] _shows;
    readonly FigureAttachment?[] _pictures;
    readonly int[] _usualOrder;
    int[] _order;
    int[] _apart = [];
    FigureSkin? _skin;
    int _skinVersion;
    bool _isOld = true;

    public Figure(FigureData data)
    {
        (Data, _shape) = (data, data.Shape);
        _pose = new BonePose[_shape.Bones.Length];
        _places = new Matrix3x2[_shape.Bones.Length];
        _shows = new string?[_shape.Slots.Length];
        _pictures = new FigureAttachment?[_shape.Slots.Length];
        _usualOrder = new int[_shape.LimbCount];
        for (var i = 0; i < _usualOrder.Length; i++)
            _usualOrder[i] = i;
        _order = _usualOrder;
    }

    public FigureData Data { get; }

    /// <summary>What the figure's parts wear. What the skin does not have comes from the figure's own.</summary>
    public FigureSkin Skin
    {
        get => _skin ?? _shape.DefaultSkin;
        set
        {
            _skin = value == _shape.DefaultSkin ? null : value;
            _skinVersion = -1;
            _isOld = true;
        }
    }

    /// <summary>Puts on a skin by name. A name that the figure does not have is reported and changes nothing.</summary>
    public void SetSkin(string name)
    {
        if (Data.FindSkin(name) is { } skin)
            Skin = skin;
        else
            Log.Error($"{Data.Name} has no skin \"{name}\"{Nearest.Hint(name, _shape.Skins.ConvertAll(s => s.Name))}.");
    }

    /// <summary>Drops what animations of the past have left behind. What plays now goes on.</summary>
    public void SetToRest()
    {
        foreach (var layer in _layers)
            layer.Weight = 1;
        _isOld = true;
    }

    /// <summary>The figure from its highest to its lowest part at rest, in units of the world around the point where it stands.</summary>
    public Rect Area
    {
        get
        {
            var (canvas, unit) = (_shape.Canvas, _shape.PixelsPerUnit);
            var left = (canvas.X - _shape.Origin.X) / unit;
            var bottom = (_shape.Origin.Y - canvas.YMax) / unit;
            return new(left, bottom, canvas.Width / unit, canvas.Height / unit);
        }
    }

    /// <summary>Units of the interface for one of the figure; 0 in the world. The more, the finer its pictures are made.</summary>
    internal float SizeOfUnit { get; set; }

    float Enlargement => SizeOfUnit / _shape.PixelsPerUnit;

    /// <summary>
    /// Whether all its pictures are there. Asking makes them come; until then nothing is drawn, rather than half a figure.
    /// </summary>
    public bool IsReady => _shape.DefaultSkin.IsReady && (_skin == null || _skin.IsReady);

    /// <summary>Whether all that it shows now has pixels enough for its size. Asking makes them come.</summary>
    internal bool IsSharp
    {
        get
        {
            Refresh();
            var isSharp = IsReady;
            foreach (var picture in _pictures)
                isSharp &= FigureSkin.Ask(picture?.Ink?.Enlarged(Enlargement)) & FigureSkin.Ask(picture?.Fill?.Enlarged(Enlargement));
            return isSharp;
        }
    }

    /// <summary>Begins a change on a layer: from now on it mixes from the present look to an animation, or to none.</summary>
    internal void Begin(int layer, FigureAnimation? animation)
    {
        var l = LayerAt(layer);
        Refresh();
        l.Shown.CopyTo(l.Before, 0);
        l.Animation = animation;
        l.Time = 0;
        l.Weight = 0;
        _isOld = true;
    }

    /// <summary>Moves the animation of a layer to a moment.</summary>
    /// <param name="weight">0 is the look when the change began, 1 only the animation.</param>
    internal void Show(int layer, float time, float weight)
    {
        var l = LayerAt(layer);
        if (l.Time == time && l.Weight == weight)
            return;
        l.Time = time;
        l.Weight = weight;
        _isOld = true;
    }

    /// <summary>Where a part carries a point of the drawing, in the drawing's own space.</summary>
    internal Vector2 PlaceOf(int bone, Vector2 point)
    {
        Refresh();
        return Vector2.Transform(point, _places[bone]);
    }

    Layer LayerAt(int index)
    {
        while (_layers.Count <= index)
        {
            _layers.Add(new(_pose.Length));
            _isOld = true;
        }
        return _layers[index];
    }

    void Refresh()
    {
        if (_isOld)
            Compose();
        if (_skin != null && _skinVersion != _skin.Version)
            ChoosePictures();
    }

    void Compose()
    {
        _isOld = false;
        _shape.RestPose.CopyTo(_pose, 0);
        for (var i = 0; i < _shows.Length; i++)
            _shows[i] = _shape.Slots[i].Shows;
        _order = _usualOrder;
        _apart = [];
        foreach (var layer in _layers)
            Apply(layer);
        for (var i = 0; i < _places.Length; i++)
        {
            var bone = _shape.Bones[i];
            _places[i] = _pose[i].About(bone.Pivot);
            if (bone.Parent >= 0)
                _places[i] *= _places[bone.Parent];
        }
        ChoosePictures();
    }

    void Apply(Layer layer)
    {
        // What the layer has moved and the new animation does not mention goes back to what lies below.
        if (layer.Weight < 1)
        {
            for (var i = 0; i < _pose.Length; i++)
                if (layer.IsMoved[i] && layer.Animation?.Moves(i) != true)
                    _pose[i] = BonePose.Lerp(layer.Before[i], _pose[i], layer.Weight);
        }
        else
            Array.Clear(layer.IsMoved);
        if (layer.Animation is { } animation)
        {
            foreach (var track in animation.Bones)
            {
                var pose = track.At(layer.Time);
                _pose[track.Bone] = layer.Weight < 1 ? BonePose.Lerp(layer.Before[track.Bone], pose, layer.Weight) : pose;
                layer.IsMoved[track.Bone] = true;
            }
            foreach (var track in animation.Slots)
                _shows[track.Slot] = track.At(layer.Time);
            foreach (var (time, limbs) in animation.Orders)
                if (time <= layer.Time)
                    _order = limbs;
            if (animation.Apart.Length > 0)
                _apart = animation.Apart;
        }
        _pose.CopyTo(layer.Shown, 0);
    }

    void ChoosePictures()
    {
        _skinVersion = _skin?.Version ?? 0;
        for (var i = 0; i < _pictures.Length; i++)
            _pictures[i] = _shows[i] is { } name ? _skin?.Get(i, name) ?? _shape.DefaultSkin.Get(i, name) : null;
    }

    /// <summary>Whether a <see cref="FigureFront"/> draws the limbs that animations keep apart.</summary>
    internal bool HasFront { get; set; }

    /// <summary>Draws the figure standing on the present origin.</summary>
    public void Draw(DrawContext context, Color color) => Draw(context, color, false);

    internal void DrawFront(DrawContext context, Color color) => Draw(context, color, true);

    void Draw(DrawContext context, Color color, bool isFront)
    {
        if (color.A <= 0)
            return;
        if (!IsReady)
        {
            Graphics.IsWhole = false;
            return;
        }
        Refresh();
        if (isFront && _apart.Length == 0)
            return;
        context.Push();
        var opacity = color.A * context.Tint.A;
        // Its parts overlap: only the finished picture can fade.
        if (opacity < 0.999f)
        {
            context.Tint = context.Tint.WithAlpha(1);
            Layered.Color = SKColors.White.WithAlpha((byte)MathF.Round(opacity * 255));
            var (area, reach) = (Area, Area.Height / 2);   // arms and hats leave the figure's place at rest
            context.BeginLayer(new(area.X - reach, area.Y - reach, area.Width + 2 * reach, area.Height + 2 * reach), Layered);
        }
        var unit = 1 / _shape.PixelsPerUnit;
        context.Transform(Matrix3x2.CreateTranslation(-_shape.Origin) * Matrix3x2.CreateScale(unit, -unit));
        DrawLimbs(context, color.WithAlpha(1), isFront);
        context.Pop();
    }

    static readonly SKPaint Layered = new();

    void DrawLimbs(DrawContext context, Color color, bool isFront)
    {
        var space = context.Matrix;
        var slots = _shape.Slots;
        foreach (var limb in _order)
        {
            if (HasFront && isFront != _apart.AsSpan().Contains(limb))
                continue;
            for (var slot = _shape.LimbStarts[limb]; slot < _shape.LimbStarts[limb + 1]; slot++)
                DrawPicture(context, slot, _pictures[slot]?.Ink, color, space);
            for (var slot = _shape.LimbStarts[limb]; slot < _shape.LimbStarts[limb + 1]; slot++)
                DrawPicture(context, slot, _pictures[slot]?.Fill, color, space);
        }
        context.Matrix = space;
    }

    void DrawPicture(DrawContext context, int slot, Sprite? sprite, Color color, in Matrix3x2 space)
    {
        if (sprite == null)
            return;
        var picture = _pictures[slot]!;
        var place = _places[_shape.Slots[slot].Bone];
        if (_shape.Slots[slot].IsUpright)
        {
            // What a hand holds goes where the hand goes, but turns only by itself.
            var own = _pose[_shape.Slots[slot].Bone];
            var moved = Vector2.Transform(picture.Anchor, place) - picture.Anchor;
            place = (own with { Turn = new(own.Angle, 0, 0) }).About(picture.Anchor) * Matrix3x2.CreateTranslation(moved);
        }
        context.Matrix = place * space;
        context.Draw(sprite.EnlargedIfReady(Enlargement), picture.Area, color);
    }
}
