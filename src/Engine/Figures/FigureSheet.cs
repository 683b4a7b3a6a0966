using System.Linq;

namespace Engine;

/// <summary>
/// Shows figures to developers: every animation of one as a strip of moments, one animation large, or all figures at once.
/// </summary>
sealed class FigureSheet : Drawable
{
    static readonly Color Ink = new Color32(0x4B, 0x23, 0x38, 255);

    readonly record struct Cell(Figure Figure, string Name);

    readonly List<Cell> _cells = [];
    int _columns = 1;

    /// <summary>
    /// Shows a figure, or one of its animations: "skeletons/waiter#run"; "skeletons/waiter#run+tray-far" lays
    /// one over the other, "skeletons/waiter#skins" shows what it can wear. False when there is no such figure.
    /// </summary>
    public static bool TryShow(string path)
    {
        var (file, animation) = path.IndexOf('#') is var hash and > 0 ? (path[..hash], path[(hash + 1)..]) : (path, "");
        if (!Assets.Exists(file) || Assets.Find<FigureData>(file) is not { Shape.Bones.Length: > 0 } figure)
            return false;
        var sheet = new SceneObject("Figures").Add<FigureSheet>();
        if (animation == "skins")
        {
            foreach (var skin in figure.Skins)
                sheet._cells.Add(new(new(figure) { Skin = skin }, skin.Name));
            sheet.FitColumns();
        }
        var layers = animation.Split('+').Select(figure.FindAnimation).OfType<FigureAnimation>().ToArray();
        if (layers.Length > 0)
            sheet.AddStrip(figure, layers, 12, 6);
        else if (animation == "")
            foreach (var a in figure.Animations)
                sheet.AddStrip(figure, [a], 6, figure.Animations.Count > 6 ? 18 : 12);
        if (sheet._cells.Count == 0)
            sheet._cells.Add(new(new(figure), "rest"));
        return true;
    }

    /// <summary>Shows all figures, as they stand.</summary>
    [DrawnAs("gallery/figures")]
    public static void ShowAll()
    {
        var sheet = new SceneObject("Figures").Add<FigureSheet>();
        foreach (var path in Assets.PathsIn("skeletons").Order())
            if (Assets.Find<FigureData>(path) is { Shape.Bones.Length: > 0 } figure)
                sheet._cells.Add(new(new(figure), figure.Name));
        sheet.FitColumns();
    }

    /// <summary>Chooses the columns so that everybody stands as large as possible: people are half as wide as they are high.</summary>
    void FitColumns() => _columns = Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(_cells.Count * 2f * Screen.Width / Screen.Height)));

    void AddStrip(FigureData data, FigureAnimation[] layers, int moments, int columns)
    {
        _columns = columns;
        var last = layers[^1];   // the strip is as long as what lies on top
        for (var i = 0; i < moments; i++)
        {
            var figure = new Figure(data) { Skin = data.Shape.Samples };
            var time = last.Length * i / (last.Loops ? moments : moments - 1);
            for (var layer = 0; layer < layers.Length; layer++)
            {
                figure.Begin(layer, layers[layer]);
                figure.Show(layer, layers[layer].TimeAt(time), 1);
            }
            _cells.Add(new(figure, i == 0 ? last.Name : $"{time:0.##}"));
        }
    }

    public override Bounds Bounds => new(Vector3.Zero, new(float.MaxValue));

    protected internal override void Draw(DrawContext context)
    {
        var rows = (_cells.Count + _columns - 1) / _columns;
        var room = new Vector2(context.Size.X / _columns, context.Size.Y / Math.Max(rows, 1));
        for (var i = 0; i < _cells.Count; i++)
        {
            var area = _cells[i].Figure.Area;
            // Arms and steps reach beyond the drawing.
            var scale = Math.Min(room.X / (area.Width * 1.2f), (room.Y - 16) / (area.Height * 1.1f));
            var at = new Vector2((i % _columns + 0.5f) * room.X, context.Size.Y - (i / _columns + 1) * room.Y + 16 - area.Y * scale);
            context.Matrix = new(scale, 0, 0, -scale, at.X, context.Size.Y - at.Y);
            _cells[i].Figure.Draw(context, Color.White);
            context.Matrix = new(1, 0, 0, -1, 0, context.Size.Y);
            DeveloperText.Draw(context, _cells[i].Name, at with { Y = context.Size.Y - (i / _columns + 1) * room.Y + 4 }, 13, Ink);
        }
    }
}
