using System.Globalization;
using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>Finds the parts of a figure in its drawing: what turns about what, and what is drawn in which order.</summary>
sealed class FigureArt
{
    /// <summary>A part of a figure: a group of its drawing.</summary>
    /// <param name="Origin">Where the group's own zero lies.</param>
    /// <param name="Kit">The faces that it can show instead.</param>
    public sealed record Part(string Name, int Bone, string Limb, bool IsHidden, bool HasInk, Vector2 Origin, FaceKit? Kit);

    /// <summary>A drawing with faces, and this figure's colours for what the drawing calls skin, line, brow and so on.</summary>
    public sealed record FaceKit(string Drawing, Dictionary<string, string> Colors)
    {
        /// <summary>The path of the drawing in the colours of this figure.</summary>
        /// <param name="swaps">Other colours for those of the figure.</param>
        public string Recolor(SvgDrawing kit, Dictionary<string, string>? swaps)
        {
            var known = Colors.Where(c => kit.Note(c.Key) != null);
            return Drawing + Brackets(known.Select(c => (kit.Note(c.Key)!.TrimStart('#'), Swap(c.Value))));

            string Swap(string color) => swaps?.GetValueOrDefault(color, color) ?? color;
        }
    }

    static readonly string[] _kitColors = ["skin", "line", "brow", "eye", "iris", "lip"];

    readonly Dictionary<string, XElement> _turning;

    public FigureArt(string path, XElement svg)
    {
        Path = path;
        _turning = svg.Descendants().Where(e => e.Attribute("data-pivot") != null && e.Attribute("id") != null)
            .ToDictionary(e => e.Attribute("id")!.Value);
        Bones.Add(new("ground", -1, default));
        foreach (var e in svg.Elements())
        {
            if (Id(e) is not { } id || Local(e) is "defs" or "use")
                continue;
            Limbs.Add(id);
            AddParts(e, id, 0, null);
        }
        var box = Numbers(svg.Attribute("viewBox")!.Value);
        Canvas = new(box[0], box[1], box[2], box[3]);
        PixelsPerUnit = svg.Attribute("data-units") == null ? 100 : Number(svg, "data-units");
        Origin = FindOrigin(svg);
    }

    /// <summary>
    /// The point on which the figure stands: the drawing's pivot, the middle of its shadow, or the middle of its lower edge.
    /// </summary>
    Vector2 FindOrigin(XElement svg)
    {
        if (svg.Attribute("data-pivot") is { } pivot)
            return Point(pivot);
        if (svg.Elements().FirstOrDefault(e => Id(e) == "shadow") is { } shadow && shadow.Attribute("cx") != null)
            return new(Number(shadow, "cx"), Number(shadow, "cy"));
        return new(Canvas.Center.X, Canvas.YMax);
    }

    public string Path { get; }

    public List<FigureBone> Bones { get; } = [];

    /// <summary>Names of bones without a picture, which only others hang on.</summary>
    public HashSet<string> Undrawn { get; } = [];

    public List<Part> Parts { get; } = [];

    public List<string> Limbs { get; } = [];

    public Rect Canvas { get; }

    public Vector2 Origin { get; }

    public float PixelsPerUnit { get; }

    void AddParts(XElement e, string limb, int bone, FaceKit? kit)
    {
        if (e.Attribute("data-pivot") != null)
            bone = BoneOf(Id(e)!);
        if (e.Attribute("data-kit") is { } faces)
            kit = KitOf(e, faces.Value);
        if (e.Elements().Any(c => Local(c) == "g" && Id(c) != null))
        {
            foreach (var child in e.Elements())
                if (Id(child) != null)
                    AddParts(child, limb, bone, kit);
            return;
        }
        Parts.Add(new(Id(e)!, bone, limb, (string?)e.Attribute("display") == "none", kit == null && HasSilhouette(e), OriginOf(e), kit));
    }

    FaceKit KitOf(XElement face, string drawing)
    {
        if (!drawing.Contains('/'))
            drawing = Path[..(Path.LastIndexOf('/') + 1)] + drawing;
        var colors = _kitColors.Where(c => face.Attribute("data-" + c) != null);
        return new(drawing, colors.ToDictionary(c => c, c => face.Attribute("data-" + c)!.Value.TrimStart('#')));
    }

    /// <summary>The bone of a part, made together with those above it.</summary>
    int BoneOf(string name)
    {
        var known = Bones.FindIndex(b => b.Name == name);
        if (known >= 0)
            return known;
        if (name == "")
            return 0;
        // What is not drawn itself turns about the first part that hangs on it.
        var e = _turning.GetValueOrDefault(name) ?? _turning.Values.FirstOrDefault(c => (string?)c.Attribute("data-parent") == name);
        if (e == null)
            return 0;
        if (Id(e) != name)
            Undrawn.Add(name);
        var parent = Id(e) == name ? BoneOf((string?)e.Attribute("data-parent") ?? "") : 0;
        Bones.Add(new(name, parent, Point(e.Attribute("data-pivot")!)));
        return Bones.Count - 1;
    }

    /// <summary>Whether a part has an outline around it. Shapes that bring their own pen along have none.</summary>
    static bool HasSilhouette(XElement e) =>
        (string?)e.Attribute("opacity") == null && e.DescendantsAndSelf().Any(shape => Local(shape) is not "g" && !HasPen(shape, e));

    static bool HasPen(XElement shape, XElement part) =>
        shape.AncestorsAndSelf().TakeWhile(a => a != part.Parent).Any(a => a.Attribute("stroke") != null);

    static Vector2 OriginOf(XElement e)
    {
        var origin = Vector2.Zero;
        foreach (var a in e.AncestorsAndSelf())
            if (a.Attribute("data-pivot") == null)
                origin += SvgDrawing.Shift((string?)a.Attribute("transform"));
        return origin;
    }

    /// <summary>Writes the end of a sprite's path that replaces colours: "[old=new old=new]".</summary>
    public static string Brackets(IEnumerable<(string Old, string New)> swaps) =>
        $"[{string.Join(' ', swaps.Select(c => $"{c.Old}={c.New}"))}]";

    static string? Id(XElement e) => (string?)e.Attribute("id");

    static string Local(XElement e) => e.Name.LocalName;

    static float Number(XElement e, string name) => Numbers(e.Attribute(name)!.Value)[0];

    static Vector2 Point(XAttribute a) => Numbers(a.Value) is [var x, var y, ..] ? new(x, y) : default;

    internal static float[] Numbers(string text) =>
        Array.ConvertAll(text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries), t => float.Parse(t, CultureInfo.InvariantCulture));
}
