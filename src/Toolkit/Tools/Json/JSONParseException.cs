namespace Varnholt.Tools;

/// <summary>A JSON text that cannot be read, and where.</summary>
public sealed class JSONParseException(string message, int position) : FormatException($"{message} (at {position})")
{
    /// <summary>The character at which reading stopped, counted from 0.</summary>
    public int Position { get; } = position;
}
