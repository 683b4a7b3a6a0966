using System.Globalization;
using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>Finds the parts of a figure in its drawing: what turns about what, and what is drawn in which order.</summary>
sealed class FigureArt
{
    /// <summary>Something that is drawn: a group of the drawing.</summary>
    /// <param name="Origin">Where the group's own zero lies.</param>
    /// <param name="Kit">The group with the faces that it can show instead.</param>
    public sealed record Part(string Name, int Bone, string Limb, bool IsHidden, bool HasInk, Vector2 Origin, XElement? Kit);

    static readonly string[] _kitColors = ["data-skin", "data-line", "data-brow", "data-eye", "data-iris", "data-lip"];

    readonly Dictionary<string, XElement> _turning;

    public FigureArt(string path, XElement svg)
    {
        Path = path;
        Svg = svg;
        _turning = svg.Descendants().Where(e => e.Attribute("data-pivot") != null && e.Attribute("id") != null)
            .ToDictionary(e => e.Attribute("id")!.Value);
        Bones.Add(new("ground", -1, default));
        foreach (var e in svg.Elements())
        {
            if (Id(e) is not { } id || Local(e) is "defs" or "use") continue;
            Limbs.Add(id);
            AddParts(e, id, 0, null);
        }
        var box = Numbers(svg.Attribute("viewBox")!.Value);
        Canvas = new(box[0], box[1], box[2], box[3]);
        PixelsPerUnit = svg.Attribute("data-units") == null ? 100 : Number(svg, "data-units");
        Origin = svg.Attribute("data-pivot") is { } pivot ? Point(pivot)
            : svg.Elements().FirstOrDefault(e => Id(e) == "shadow") is { } shadow && shadow.Attribute("cx") != null
                ? new(Number(shadow, "cx"), Number(shadow, "cy")) : new(Canvas.Center.X, Canvas.YMax);
    }

    public string Path { get; }

    public XElement Svg { get; }

    public List<FigureBone> Bones { get; } = [];

    public List<Part> Parts { get; } = [];

    public List<string> Limbs { get; } = [];

    public Rect Canvas { get; }

    public Vector2 Origin { get; }

    public float PixelsPerUnit { get; }

    void AddParts(XElement e, string limb, int bone, XElement? kit)
    {
        if (e.Attribute("data-pivot") != null) bone = BoneOf(Id(e)!);
        if (e.Attribute("data-kit") != null) kit = e;
        if (e.Elements().Any(c => Local(c) == "g" && Id(c) != null))
        {
            foreach (var child in e.Elements())
                if (Id(child) != null) AddParts(child, limb, bone, kit);
            return;
        }
        Parts.Add(new(Id(e)!, bone, limb, (string?)e.Attribute("display") == "none", kit == null && HasSilhouette(e), OriginOf(e), kit));
    }

    /// <summary>The bone of a part, made together with those above it.</summary>
    int BoneOf(string name)
    {
        var known = Bones.FindIndex(b => b.Name == name);
        if (known >= 0) return known;
        if (name == "") return 0;
        // What is not drawn itself turns about the first part that hangs on it.
        var e = _turning.GetValueOrDefault(name) ?? _turning.Values.FirstOrDefault(c => (string?)c.Attribute("data-parent") == name);
        if (e == null) return 0;
        var parent = Id(e) == name ? BoneOf((string?)e.Attribute("data-parent") ?? "") : 0;
        Bones.Add(new(name, parent, Point(e.Attribute("data-pivot")!)));
        return Bones.Count - 1;
    }

    /// <summary>Shapes that bring their own pen along have no outline around them.</summary>
    static bool HasSilhouette(XElement e) => (string?)e.Attribute("opacity") == null
        && e.DescendantsAndSelf().Any(s => Local(s) is not "g" && s.AncestorsAndSelf().TakeWhile(a => a != e.Parent).All(a => a.Attribute("stroke") == null));

    static Vector2 OriginOf(XElement e)
    {
        var origin = Vector2.Zero;
        foreach (var a in e.AncestorsAndSelf())
        {
            if (a.Attribute("data-pivot") != null || (string?)a.Attribute("transform") is not { } text || !text.StartsWith("translate(")) continue;
            var n = Numbers(text[10..text.IndexOf(')')]);
            origin += new Vector2(n[0], n.Length > 1 ? n[1] : 0);
        }
        return origin;
    }

    /// <summary>The path of a drawing with the colours of this figure in place of the drawing's own.</summary>
    /// <param name="swaps">Other colours for those of the figure.</param>
    public static string Recolor(string kit, XElement kitSvg, XElement face, Dictionary<string, string>? swaps = null)
    {
        var colors = _kitColors.Where(c => kitSvg.Attribute(c) != null && face.Attribute(c) != null).Select(c =>
        {
            var own = face.Attribute(c)!.Value.TrimStart('#');
            return $"{kitSvg.Attribute(c)!.Value.TrimStart('#')}={swaps?.GetValueOrDefault(own, own) ?? own}";
        });
        return $"{kit}[{string.Join(' ', colors)}]";
    }

    /// <summary>The named groups of a drawing that only holds pieces, each with where its own zero lies.</summary>
    public static IEnumerable<(string Name, Vector2 Origin)> Pieces(XElement svg) =>
        svg.Descendants().Where(e => Local(e) == "g" && Id(e) != null).Select(e => (Id(e)!, OriginOf(e)));

    static string? Id(XElement e) => (string?)e.Attribute("id");

    static string Local(XElement e) => e.Name.LocalName;

    static float Number(XElement e, string name) => Numbers(e.Attribute(name)!.Value)[0];

    static Vector2 Point(XAttribute a) => Numbers(a.Value) is [var x, var y, ..] ? new(x, y) : default;

    internal static float[] Numbers(string text) =>
        Array.ConvertAll(text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries), t => float.Parse(t, CultureInfo.InvariantCulture));
}
