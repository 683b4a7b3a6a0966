using System.IO;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>A mistake in a content file: where it is, and what would be right.</summary>
public readonly record struct ContentProblem(string File, int Line, string Text)
{
    public static ContentProblem At(XObject place, string text)
    {
        var file = place.BaseUri == "" ? "" : RelativeName(new Uri(place.BaseUri).LocalPath);
        return new(file, place is IXmlLineInfo { LineNumber: var line } ? line : 0, text);
    }

    /// <summary>The file and the line, as part of a sentence.</summary>
    internal string Place => Line > 0 ? $"{File}, line {Line}" : File;

    internal static string RelativeName(string file) =>
        Path.GetRelativePath(Path.GetDirectoryName(DataFolders.Content)!, file).Replace('\\', '/');

    public override string ToString() => Line > 0 ? $"{File}({Line}): {Text}" : File == "" ? Text : $"{File}: {Text}";
}
