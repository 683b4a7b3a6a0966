namespace Engine;

/// <summary>What is wrong in a sound file, one line a mistake, each with file, line and the nearest right name.</summary>
public sealed class SoundFormatException(IReadOnlyList<string> mistakes) : Exception(string.Join('\n', mistakes))
{
    public IReadOnlyList<string> Mistakes { get; } = mistakes;
}
