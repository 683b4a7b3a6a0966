namespace Engine;

/// <summary>A corner of a custom mesh. Texture coordinates go from 0 to 1 over the sprite, from its lower left corner.</summary>
public readonly record struct Vertex(Vector2 Position, Color Color, Vector2 Texture = default);
