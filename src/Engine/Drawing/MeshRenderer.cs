namespace Engine;

/// <summary>Shows triangles made by code: corners with a place, a colour and a point of the sprite.</summary>
public sealed class MeshRenderer : Renderer
{
    [Authored] Sprite? _sprite;
    Vertex[] _vertices = [];
    ushort[] _indices = [];
    Rect _area;

    /// <summary>What the triangles show; without one they are plain colour.</summary>
    public Sprite? Sprite { get => _sprite; set => _sprite = value; }

    public override Bounds Bounds => Transform.ToWorldBounds(_area);

    /// <summary>Sets the triangles, of three indices each. Both lists are copied.</summary>
    public void SetMesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices)
    {
        foreach (var i in indices)
            if (i >= vertices.Length)
                throw new ArgumentOutOfRangeException(nameof(indices), $"Index {i} of {vertices.Length} vertices.");
        if (vertices.Length != _vertices.Length)
            _vertices = new Vertex[vertices.Length];
        if (indices.Length != _indices.Length)
            _indices = new ushort[indices.Length];
        vertices.CopyTo(_vertices);
        indices.CopyTo(_indices);
        if (_vertices.Length == 0)
        {
            _area = default;
            return;
        }
        var (min, max) = (_vertices[0].Position, _vertices[0].Position);
        foreach (var v in _vertices)
            (min, max) = (Vector2.Min(min, v.Position), Vector2.Max(max, v.Position));
        _area = Rect.FromCorners(min, max);
    }

    /// <summary>Sets a rectangle that shows the whole sprite.</summary>
    public void SetQuad(Rect area) => SetMesh(
        [new(area.Min, Color.White), new(new(area.XMax, area.Y), Color.White, Vector2.UnitX),
            new(area.Max, Color.White, Vector2.One), new(new(area.X, area.YMax), Color.White, Vector2.UnitY)],
        [0, 1, 2, 0, 2, 3]);

    protected override void DrawSelf(DrawContext context) => context.DrawMesh(_sprite, _vertices, _indices, Color);
}
