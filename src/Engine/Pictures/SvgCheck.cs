using System.IO;
using System.Linq;
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Finds what a drawing says wrong although it can be read. Whoever draws it leaves such a part out, or ends a line where the mistake
/// begins, and says nothing.
/// </summary>
static partial class SvgCheck
{
    const string Number = @"[+-]?(?:\d+\.?\d*|\.\d+)(?:[eE][+-]?\d+)?";

    /// <summary>How many numbers each command of a path takes.</summary>
    static readonly Dictionary<char, int> _commands = new()
    {
        ['M'] = 2,
        ['L'] = 2,
        ['T'] = 2,
        ['H'] = 1,
        ['V'] = 1,
        ['C'] = 6,
        ['S'] = 4,
        ['Q'] = 4,
        ['A'] = 7,
        ['Z'] = 0,
    };

    static readonly HashSet<string> _colours = ["fill", "stroke", "stop-color", "flood-color", "color"];

    static readonly HashSet<string> _numbers =
    [
        "x", "y", "x1", "x2", "y1", "y2", "cx", "cy", "r", "rx", "ry", "width", "height", "offset",
        "opacity", "fill-opacity", "stroke-opacity", "stop-opacity", "stroke-width",
    ];

    static readonly string[] _colourNames = [.. KnownColours(), "none", "inherit", "currentcolor"];

    static IEnumerable<string> KnownColours() =>
        typeof(SKColors).GetFields(BindingFlags.Public | BindingFlags.Static).Select(static field => field.Name.ToLowerInvariant());

    public static List<ContentProblem> Run(string file)
    {
        var problems = new List<ContentProblem>();
        var text = File.ReadAllText(file);
        XElement? root = null;
        try
        {
            using var reader = XmlReader.Create(new StringReader(text), new() { DtdProcessing = DtdProcessing.Ignore });
            root = XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
            SvgDrawing.Read(file, () => text);
        }
        catch (XmlException e)
        {
            Report(e.LineNumber, $"it cannot be read: {e.Message}");
        }
        catch (FormatException e)
        {
            Report(LineOf(root!), e.Message);
        }
        if (root == null)
            return problems;
        var names = root.Descendants().Select(static e => (string?)e.Attribute("id")).OfType<string>().ToHashSet();
        foreach (var attribute in root.DescendantsAndSelf().Attributes())
        {
            var mistake = FindMistake(attribute, names);
            if (mistake != "")
                Report(LineOf(attribute), $"{attribute.Name.LocalName}: {mistake}");
        }
        return problems;

        void Report(int line, string mistake) => problems.Add(new(ContentProblem.RelativeName(file), line, mistake));
    }

    static int LineOf(IXmlLineInfo place) => place.LineNumber;

    static string FindMistake(XAttribute attribute, HashSet<string> names)
    {
        var (name, value) = (attribute.Name.LocalName, attribute.Value.Trim());
        if (name == "d")
            return FindMistakeInPath(value);
        if (name == "href" && !value.StartsWith('#'))
            return $"\"{value}\" lies outside; a drawing refers to its own parts, as \"#name\"";
        if (name == "href")
            return FindReference(value[1..], names);
        if (AddressPattern().Match(value) is { Success: true } address)
            return FindReference(address.Groups[1].Value, names);
        if (_colours.Contains(name) && !IsColour(value))
            return $"\"{value}\" is no colour; write #RRGGBB{Nearest.Hint(value, _colourNames)}";
        if (_numbers.Contains(name) && !NumberPattern().IsMatch(value))
            return $"\"{value}\" is no number";
        return "";
    }

    static string FindReference(string id, HashSet<string> names) =>
        names.Contains(id) ? "" : $"nothing in this drawing has the id \"{id}\"{Nearest.Hint(id, names)}";

    static bool IsColour(string value)
    {
        if (value.StartsWith('#'))
            return value.Length is 4 or 5 or 7 or 9 && value.AsSpan(1).IndexOfAnyExcept("0123456789abcdefABCDEF") < 0;
        return value.StartsWith("rgb") || _colourNames.Contains(value.ToLowerInvariant());
    }

    /// <summary>Finds what is wrong in a path: each command must have its numbers, as often as they are there.</summary>
    static string FindMistakeInPath(string path)
    {
        if (path.Length > 0 && path[0] is not ('M' or 'm'))
            return $"a path begins with M and a place, not with \"{Shorten(path)}\"";
        for (var at = 0; at < path.Length;)
        {
            var (start, command) = (at, char.ToUpperInvariant(path[at]));
            if (!_commands.TryGetValue(command, out var wanted))
                return $"\"{Shorten(path[at..])}\" is no command of a path; there are {string.Join(' ', _commands.Keys)}";
            var count = 0;
            for (at = SkipGap(path, at + 1); at < path.Length && !char.IsAsciiLetter(path[at]); at = SkipGap(path, at))
            {
                // The two flags of an arc may stand without a gap before what follows.
                var isFlag = command == 'A' && count % wanted is 3 or 4;
                var length = NumberAtStart().Match(path, at).Length;
                if (isFlag)
                    length = path[at] is '0' or '1' ? 1 : 0;
                if (length == 0)
                    return $"\"{Shorten(path[at..])}\" is no {(isFlag ? "0 or 1" : "number")}, after \"{Shorten(path[start..at])}\"";
                at += length;
                count++;
            }
            if (wanted == 0 ? count > 0 : count == 0 || count % wanted != 0)
                return $"{path[start]} takes {wanted} numbers each time, not {count}: \"{Shorten(path[start..at])}\"";
        }
        return "";
    }

    static int SkipGap(string path, int at)
    {
        while (at < path.Length && (char.IsWhiteSpace(path[at]) || path[at] == ','))
            at++;
        return at;
    }

    static string Shorten(string text) => text.Length > 24 ? $"{text[..24]}…" : text.TrimEnd();

    [GeneratedRegex($@"\G{Number}")]
    private static partial Regex NumberAtStart();

    [GeneratedRegex($@"^{Number}(?:px|%)?$")]
    private static partial Regex NumberPattern();

    [GeneratedRegex(@"^url\(['""]?#([^)'""]*)['""]?\)")]
    private static partial Regex AddressPattern();
}
