using System.Globalization;
using System.IO;
using System.Linq;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// One SVG file: its size, pivot and borders as it states them, and its parts.
/// Attributes of the root: data-pivot="x y", data-units="N" (pixels to a unit), data-border="left top right bottom".
/// </summary>
sealed class SvgDrawing
{
    const string InkColor = "#4B2338";
    const float Overhang = 0.2f;   // of the size, on each side
    static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    readonly HashSet<string> _names = [];
    readonly List<(string Name, Vector2 Origin)> _groups = [];
    readonly Dictionary<string, string> _notes = [];

    readonly Func<string> _read;
    readonly WeakReference<string> _text;

    SvgDrawing(string name, string text, Func<string> read) => (Name, _text, _read, Hash) = (name, new(text), read, Fingerprint.Of(text));

    public string Name { get; }

    /// <summary>The text of the drawing. It is only needed while pictures are made of it, so it is not kept but read again.</summary>
    string Text
    {
        get
        {
            if (_text.TryGetTarget(out var text))
                return text;
            text = _read();
            if (Fingerprint.Of(text) != Hash)
                throw new IOException("the file has changed since the game has read it");
            _text.SetTarget(text);
            return text;
        }
    }

    /// <summary>A fingerprint of the text, and so of all that the drawing can look like.</summary>
    public ulong Hash { get; }

    /// <summary>The part of the plane that the drawing shows: x, y, width, height.</summary>
    public Vector4 ViewBox { get; private set; }

    public Vector2 Size => new(ViewBox.Z, ViewBox.W);

    /// <summary>The point that lies on the position of whoever shows the drawing, in pixels from the lower left corner.</summary>
    public Vector2 Pivot { get; private set; }

    public float PixelsPerUnit { get; private set; } = 100;

    /// <summary>The parts that keep their size when it is stretched: left, bottom, right, top.</summary>
    public Vector4 Border { get; private set; }

    /// <summary>The names of everything in the drawing that can be drawn by itself.</summary>
    public IEnumerable<string> Names => _names;

    public bool Has(string name) => _names.Contains(name);

    /// <summary>The named groups, each with where its own zero lies. What turns about a pivot lies where it was drawn.</summary>
    public IReadOnlyList<(string Name, Vector2 Origin)> Groups => _groups;

    /// <summary>What the root says in an attribute that begins with "data-", or nothing.</summary>
    public string? Note(string name) => _notes.GetValueOrDefault(name);

    /// <summary>Reads a drawing. Fails with a <see cref="FormatException"/> that names the line.</summary>
    public static SvgDrawing Read(string name, Func<string> read)
    {
        var text = read();
        var drawing = new SvgDrawing(name, text, read);
        try
        {
            using var reader = XmlReader.Create(new StringReader(text), new() { DtdProcessing = DtdProcessing.Ignore });
            reader.MoveToContent();
            if (reader.LocalName != "svg")
                throw new FormatException($"it starts with <{reader.LocalName}>, not with <svg>");
            drawing.ReadRoot(reader);
            drawing.ReadGroups(reader);
        }
        catch (XmlException e)
        {
            throw new FormatException(e.Message, e);
        }
        return drawing;
    }

    void ReadGroups(XmlReader reader)
    {
        var origins = new List<Vector2> { default };   // by depth
        while (reader.Read())
        {
            if (reader.NodeType != XmlNodeType.Element)
                continue;
            origins.RemoveRange(reader.Depth, origins.Count - reader.Depth);
            origins.Add(origins[^1] + (reader.GetAttribute("data-pivot") == null ? Shift(reader.GetAttribute("transform")) : default));
            if (reader.GetAttribute("id") is { } id && _names.Add(id) && reader.LocalName == "g")
                _groups.Add((id, origins[^1]));
        }
    }

    /// <summary>How far a transform moves; what else it does is left to the drawing.</summary>
    public static Vector2 Shift(string? transform)
    {
        const string move = "translate(";
        if (transform == null || !transform.StartsWith(move))
            return default;
        var n = Numbers(transform[move.Length..transform.IndexOf(')')], "transform");
        return new(n[0], n.Length > 1 ? n[1] : 0);
    }

    void ReadRoot(XmlReader root)
    {
        for (var i = 0; i < root.AttributeCount; i++)
        {
            root.MoveToAttribute(i);
            if (root.Name.StartsWith("data-"))
                _notes[root.Name[5..]] = root.Value;
        }
        root.MoveToElement();
        if (root.GetAttribute("viewBox") is { } box && Numbers(box, "viewBox") is [var x, var y, var w, var h])
            ViewBox = new(x, y, w, h);
        else if (root.GetAttribute("width") is { } width && root.GetAttribute("height") is { } height)
            ViewBox = new(0, 0, Numbers(width.Replace("px", ""), "width")[0], Numbers(height.Replace("px", ""), "height")[0]);
        if (!(ViewBox.Z > 0 && ViewBox.W > 0 && ViewBox.Z < 16384 && ViewBox.W < 16384))
            throw new FormatException("it has no usable viewBox");
        Pivot = Size / 2;
        if (root.GetAttribute("data-pivot") is { } pivot)
        {
            var p = Numbers(pivot, "data-pivot", 2);
            Pivot = new(p[0] - ViewBox.X, ViewBox.Y + ViewBox.W - p[1]);
        }
        if (root.GetAttribute("data-units") is { } units)
            PixelsPerUnit = Math.Max(Numbers(units, "data-units", 1)[0], 1e-3f);
        if (root.GetAttribute("data-border") is not { } border)
            return;
        var b = Numbers(border, "data-border", 4);
        Border = new(b[0], b[3], b[2], b[1]);
    }

    static float[] Numbers(string text, string attribute, int count = 0)
    {
        var parts = text.Split([' ', ',', '\n'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]) || !float.IsFinite(numbers[i]))
                throw new FormatException($"{attribute}=\"{text}\": \"{parts[i]}\" is no number");
        if (numbers.Length == 0 || count > 0 && numbers.Length != count)
            throw new FormatException($"{attribute}=\"{text}\" should have {Math.Max(count, 1)} numbers");
        return numbers;
    }

    /// <summary>The SVG texts that, drawn one over the other, show a group alone.</summary>
    public IEnumerable<string> Extract(string group, PicturePass pass)
    {
        if (group == "")
        {
            yield return Text;
            yield break;
        }
        var hasInk = false;
        if (pass != PicturePass.Fill)
        {
            var ink = Isolate(group, ink: true, out hasInk);
            if (hasInk || pass == PicturePass.Ink)
                yield return ink;
        }
        if (pass != PicturePass.Ink)
            yield return Isolate(group, ink: false, out _);
    }

    /// <summary>
    /// Keeps one group visible. All others stay as definitions, for it may refer to them. The posing turns of a figure's
    /// parts are dropped, so that each part hangs as it was drawn.
    /// </summary>
    string Isolate(string group, bool ink, out bool isInked)
    {
        var root = XDocument.Parse(Text).Root!;
        var target = root.Descendants().First(e => (string?)e.Attribute("id") == group);
        var pen = target.AncestorsAndSelf().Select(a => (string?)a.Attribute("id")).OfType<string>()
            .Select(id => root.Descendants(Svg + "use").FirstOrDefault(u => Reference(u) == "#" + id && u.Attribute("stroke") != null))
            .FirstOrDefault(u => u != null);
        isInked = pen != null;
        target.Attribute("display")?.Remove();
        var frame = FrameOf(group);
        var viewBox = FormattableString.Invariant($"{ViewBox.X + frame.X} {ViewBox.Y + frame.Y} {frame.Width} {frame.Height}");
        root.SetAttributeValue("viewBox", viewBox);
        root.SetAttributeValue("width", FormattableString.Invariant($"{frame.Width}"));
        root.SetAttributeValue("height", FormattableString.Invariant($"{frame.Height}"));
        foreach (var e in target.AncestorsAndSelf())
        {
            if (e.Attribute("data-pivot") != null)
                e.Attribute("transform")?.Remove();
            if (e.Parent is not { } parent)
                continue;
            foreach (var sibling in parent.Elements().ToArray())
            {
                if (sibling == e || sibling.Name == Svg + "defs")
                    continue;
                sibling.ReplaceWith(new XElement(Svg + "defs", sibling));
            }
        }
        if (!ink)
            return root.ToString(SaveOptions.DisableFormatting);
        ReadOnlySpan<(string Name, string Usual)> penSettings = [("stroke", InkColor), ("stroke-width", "6"), ("stroke-linejoin", "round")];
        foreach (var (name, usual) in penSettings)
            if (target.Attribute(name) == null)
                target.SetAttributeValue(name, (string?)pen?.Attribute(name) ?? usual);
        return root.ToString(SaveOptions.DisableFormatting);
    }

    /// <summary>The part of the drawing's plane that is rasterised. A part of a figure may reach beyond the view box: hair does.</summary>
    public Rect FrameOf(string group) => group == "" ? new(0, 0, Size.X, Size.Y)
        : new(-Overhang * Size.X, -Overhang * Size.Y, Size.X * (1 + 2 * Overhang), Size.Y * (1 + 2 * Overhang));

    static string? Reference(XElement use) => (string?)use.Attribute("href") ?? (string?)use.Attribute(XName.Get("href", "http://www.w3.org/1999/xlink"));
}
