namespace Engine;

/// <summary>A character as it has been laid out. A visible one has four corners in <see cref="Text.Vertices"/>.</summary>
public readonly record struct TextCharacter(char Character, bool IsVisible, int Vertex);
