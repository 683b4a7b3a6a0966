using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The triangles of a graphic, in the space of its rectangle. Texture coordinates run from 0 to 1 over its sprite, up and to the right.
/// </summary>
public sealed class GraphicMesh
{
    readonly List<Vertex> _vertices = [];
    readonly List<ushort> _indices = [];

    public int VertexCount => _vertices.Count;

    /// <summary>The corners of the triangles. Valid until the mesh is changed.</summary>
    public Span<Vertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<ushort> Indices => CollectionsMarshal.AsSpan(_indices);

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    public void AddVertex(Vector2 position, Color color, Vector2 texture) => _vertices.Add(new(position, color, texture));

    public void AddTriangle(int a, int b, int c)
    {
        _indices.Add((ushort)a);
        _indices.Add((ushort)b);
        _indices.Add((ushort)c);
    }

    /// <summary>Adds a rectangle with its part of the sprite.</summary>
    public void AddQuad(Rect area, Color color, Rect texture)
    {
        var first = VertexCount;
        AddVertex(area.Min, color, texture.Min);
        AddVertex(new(area.X, area.YMax), color, new(texture.X, texture.YMax));
        AddVertex(area.Max, color, texture.Max);
        AddVertex(new(area.XMax, area.Y), color, new(texture.XMax, texture.Y));
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }
}
