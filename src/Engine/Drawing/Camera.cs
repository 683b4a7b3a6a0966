namespace Engine;

public enum CameraClear
{
    /// <summary>Draws over what is there.</summary>
    Nothing,

    /// <summary>Does the same as <see cref="Nothing"/>: nothing in this flat world hides what is drawn later.</summary>
    Depth,

    /// <summary>Starts from one colour.</summary>
    Color,
}

/// <summary>
/// Looks at the scene along its z axis and draws what it sees, after all cameras of lower depth.
/// Points of the picture count from its lower left corner: in pixels (screen), or from 0 to 1 (viewport).
/// </summary>
public sealed class Camera : Behaviour, IContentShorthand
{
    const string MainTag = "MainCamera";

    static readonly List<Camera> _all = [];

    [Authored] float _orthographicSize = 5, _depth;
    [Authored] int _layerMask = -1;
    [Authored] CameraClear _clear = CameraClear.Color;
    [Authored] Color _background = Color.Black;

    static Camera() => GameLoop.OnReset(_all.Clear);

    /// <summary>The active cameras, in the order in which they draw.</summary>
    internal static List<Camera> All => _all;

    /// <summary>The first active camera whose object has the tag "MainCamera". There may be none.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in _all)
                if (camera.SceneObject.Tag == MainTag)
                    return camera;
            return null;
        }
    }

    /// <summary>Half the height of what the camera sees, in units.</summary>
    public float OrthographicSize { get => _orthographicSize; set => _orthographicSize = Math.Max(value, 1e-4f); }

    public float Depth { get => _depth; set => _depth = value; }

    /// <summary>A bit for each of the <see cref="Layers"/> that the camera sees.</summary>
    public int LayerMask { get => _layerMask; set => _layerMask = value; }

    public CameraClear Clear { get => _clear; set => _clear = value; }

    public Color Background { get => _background; set => _background = value; }

    /// <summary>The texture in which the camera draws instead of on the screen.</summary>
    public RenderTexture? TargetTexture { get; set; }

    /// <summary>Chooses canvases that the camera leaves to another one, though it sees their layer.</summary>
    public Predicate<Canvas>? Skips { get; set; }

    /// <summary>Runs when this camera has drawn, and can draw over it.</summary>
    public event Action<DrawContext>? Rendered;

    public Vector2 PixelSize => TargetTexture?.Size ?? Screen.Size;

    public float Aspect => PixelSize.X / PixelSize.Y;

    /// <summary>The part of the world that the camera sees while it is not turned.</summary>
    public Rect View
    {
        get
        {
            var half = new Vector2(_orthographicSize * Aspect, _orthographicSize);
            var at = Transform.Position;
            return new(at.X - half.X, at.Y - half.Y, half.X * 2, half.Y * 2);
        }
    }

    /// <summary>Takes over what and how another camera sees; the layers and the target stay.</summary>
    public void CopyView(Camera other)
    {
        OrthographicSize = other.OrthographicSize;
        Transform.Position = other.Transform.Position;
        Transform.Rotation = other.Transform.Rotation;
    }

    /// <summary>
    /// Draws one frame now, whether the camera is enabled or not. Nothing is missing in it: the call waits for pictures that
    /// were never drawn before, so ask for them in time where that would be noticed.
    /// </summary>
    public void Render()
    {
        Graphics.IsStill = true;
        try
        {
            RenderFrame();
        }
        finally
        {
            Graphics.IsStill = false;
        }
    }

    internal void RenderFrame()
    {
        if (TargetTexture is { } target)
            target.Draw(this);
        else
            Graphics.Draw(this);
    }

    internal void Draw(DrawContext context)
    {
        if (_clear == CameraClear.Color)
        {
            context.Begin(this);
            context.Clear(_background);
        }
        DrawList.World.Draw(context, this);
        if (Rendered == null)
            return;
        context.Begin(this);
        context.Let(this, static (camera, to) => camera.Rendered!(to));
    }

    /// <summary>Reads the layers: "UI, Map" sees only these, "not UI" all others.</summary>
    bool IContentShorthand.Read(string name, string value)
    {
        if (!name.Equals("layers", StringComparison.OrdinalIgnoreCase))
            return false;
        var isNegative = value.StartsWith("not ");
        var named = Layers.Mask([.. ContentValues.Split(isNegative ? value[4..] : value)]);
        _layerMask = isNegative ? ~named : named;
        return true;
    }

    public bool SeesLayer(int layer) => (_layerMask & 1 << layer) != 0;

    public bool Sees(Drawable drawable)
    {
        // The members of a group may lie on other layers than the group.
        if (drawable is not SortingGroup && !SeesLayer(drawable.SceneObject.Layer))
            return false;
        var bounds = drawable.Bounds;
        var at = Transform.Position;
        var half = new Vector2(_orthographicSize * Aspect, _orthographicSize);
        // A turned camera sees no more than the circle around its view.
        if (!Transform.Rotation.IsIdentity)
            half = new(half.Length());
        return Math.Abs(bounds.Center.X - at.X) <= half.X + bounds.Extents.X
            && Math.Abs(bounds.Center.Y - at.Y) <= half.Y + bounds.Extents.Y;
    }

    public Vector3 WorldToScreen(Vector3 world)
    {
        var p = WorldToViewport(world);
        return new(p.X * PixelSize.X, p.Y * PixelSize.Y, p.Z);
    }

    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(new(screen.X / PixelSize.X, screen.Y / PixelSize.Y, screen.Z));

    /// <summary>
    /// Where a point of the world is in the picture, from 0 to 1. The third number is the distance in front of the camera.
    /// </summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var p = Vector3.Transform(world - Transform.Position, Quaternion.Inverse(Transform.Rotation));
        return new(0.5f + p.X / (2 * _orthographicSize * Aspect), 0.5f + p.Y / (2 * _orthographicSize), p.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var p = new Vector3((viewport.X - 0.5f) * 2 * _orthographicSize * Aspect, (viewport.Y - 0.5f) * 2 * _orthographicSize, viewport.Z);
        return Transform.Position + Vector3.Transform(p, Transform.Rotation);
    }

    public Ray ScreenToRay(Vector2 screen) => new(ScreenToWorld(new(screen, 0)), Vector3.Transform(Vector3.UnitZ, Transform.Rotation));

    /// <summary>Leads from the world to pixels that count from the top left.</summary>
    internal Matrix3x2 GetMatrix(Vector2 size)
    {
        var at = Transform.Position;
        var scale = size.Y / (2 * _orthographicSize);
        var matrix = Matrix3x2.CreateTranslation(-at.X, -at.Y);
        if (!Transform.Rotation.IsIdentity)
        {
            var right = Transform.Right;
            matrix *= Matrix3x2.CreateRotation(-MathF.Atan2(right.Y, right.X));
        }
        return matrix * Matrix3x2.CreateScale(scale, -scale) * Matrix3x2.CreateTranslation(size / 2);
    }

    protected internal override void OnEnable() => _all.Add(this);

    protected internal override void OnDisable() => _all.Remove(this);

    /// <summary>Sorts the cameras by depth; of equals, the one that was there first draws first.</summary>
    internal static void SortAll()
    {
        for (var i = 1; i < _all.Count; i++)
            for (var at = i; at > 0 && _all[at].Depth < _all[at - 1].Depth; at--)
                (_all[at], _all[at - 1]) = (_all[at - 1], _all[at]);
    }
}
