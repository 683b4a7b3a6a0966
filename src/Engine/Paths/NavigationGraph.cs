using System.IO;
using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// The ways of a place: points, and straight links between them. Their depth is that of whoever walks there,
/// so the graph also decides who is drawn in front of whom.
/// </summary>
public sealed class NavigationGraph : Asset
{
    const float Near = 1e-3f;   // units; closer points are one

    readonly record struct Place(Vector3 Position, int A, int B);

    readonly List<string> _names = [];
    readonly List<Vector3> _points = [];
    readonly List<(int A, int B)> _links = [];
    readonly Dictionary<int, int[]> _ways = [];   // by goal: the next point on the way there from each point
    List<int>[]? _neighbours;

    static NavigationGraph() => GameLoop.OnReset(static () => Current = null);

    /// <summary>The ways of the place that is open now.</summary>
    public static NavigationGraph? Current { get; set; }

    public IReadOnlyList<Vector3> Points => _points;

    public IReadOnlyList<(int A, int B)> Links => _links;

    /// <summary>Reads a graph from its text, as it stands in a file.</summary>
    public static NavigationGraph Read(ReadOnlySpan<byte> text)
    {
        using var stream = new MemoryStream(text.ToArray());
        return Read(XDocument.Load(stream, LoadOptions.SetLineInfo).Root!, new ContentReader("graph"));
    }

    /// <summary>
    /// Reads a graph from content. Points have a name and a place; "links" names those that can be reached from there and lead back.
    /// </summary>
    internal static NavigationGraph Read(XElement root, ContentReader reader)
    {
        var graph = new NavigationGraph();
        var points = Inheritance.PartsOf(Inheritance.LineOf(root));
        foreach (var e in points)
            graph.Add((string?)e.Attribute("name") ?? "", ReadPlace(e, reader));
        var point = 0;
        foreach (var e in points)
        {
            foreach (var other in ((string?)e.Attribute("links") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (graph._names.IndexOf(other) is var to and >= 0)
                    graph.Link(point, to);
                else
                    reader.Report(e, $"no point \"{other}\"{Nearest.Hint(other, graph._names)}");
            }
            point++;
        }
        graph.ReportIslands([.. points], reader);
        return graph;
    }

    /// <summary>Reports ways that are cut in two: nobody who is on one part gets to the other.</summary>
    void ReportIslands(XElement[] places, ContentReader reader)
    {
        var neighbours = FindNeighbours();
        var reached = new bool[_points.Count];
        for (var start = 0; start < reached.Length; start++)
        {
            if (reached[start])
                continue;
            if (start > 0)
            {
                var problem = $"no way leads from \"{_names[start]}\" to \"{_names[0]}\"";
                reader.Report(places[start], $"{problem}; let its \"links\" name a point of that part");
            }
            var open = new Stack<int>([start]);
            while (open.TryPop(out var at))
            {
                if (reached[at])
                    continue;
                reached[at] = true;
                neighbours[at].ForEach(open.Push);
            }
        }
    }

    static Vector3 ReadPlace(XElement e, ContentReader reader)
    {
        try
        {
            return (Vector3)ContentValues.Parse((string?)e.Attribute("at") ?? "", typeof(Vector3))!;
        }
        catch (FormatException problem)
        {
            reader.Report(e, $"at: {problem.Message}");
            return default;
        }
    }

    public int Add(string name, Vector3 point)
    {
        _names.Add(name);
        _points.Add(point);
        Forget();
        return _points.Count - 1;
    }

    public void Link(int a, int b)
    {
        if (a != b)
            _links.Add((a, b));
        Forget();
    }

    /// <summary>The nearest place on a link, as seen from above: where to step onto the ways, and how deep that is.</summary>
    public Vector3 Project(Vector3 position) => FindNearest(position).Position;

    /// <summary>The name of the point from which a new one at this place would best be reached.</summary>
    public string NearestName(Vector3 position)
    {
        if (_names.Count == 0)
            return "";
        var nearest = _points.MinBy(point => Flat(point, position));
        return _names[_points.IndexOf(nearest)];
    }

    /// <summary>
    /// The shortest way between two places: from the start onto the nearest link, along the links, and to the goal.
    /// Every point has the depth of the graph.
    /// </summary>
    public NavigationPath FindPath(Vector3 from, Vector3 to)
    {
        if (_links.Count == 0)
            return new([], "the graph has no links");
        var (start, goal) = (FindNearest(from), FindNearest(to));
        var points = new List<Vector3>();
        Append(points, new(from.X, from.Y, start.Position.Z));
        if (Flat(from, to) < Near)
            return new(points, "");
        Append(points, start.Position);
        if (!IsSameLink(start, goal))
        {
            var shortest = float.PositiveInfinity;
            var first = -1;
            var last = -1;
            foreach (var a in (ReadOnlySpan<int>)[start.A, start.B])
            {
                foreach (var b in (ReadOnlySpan<int>)[goal.A, goal.B])
                {
                    var length = Flat(start.Position, _points[a]) + Measure(a, b) + Flat(_points[b], goal.Position);
                    if (length < shortest)
                    {
                        shortest = length;
                        first = a;
                        last = b;
                    }
                }
            }
            if (first < 0)
                return new([], $"no way leads from {from:0.##} to {to:0.##}");
            for (var i = first; ; i = WaysTo(last)[i])
            {
                Append(points, _points[i]);
                if (i == last)
                    break;
            }
        }
        Append(points, goal.Position);
        Append(points, new(to.X, to.Y, goal.Position.Z));
        return new(points, "");
    }

    static bool IsSameLink(in Place a, in Place b) => a.A == b.A && a.B == b.B;

    static void Append(List<Vector3> points, Vector3 point)
    {
        if (points.Count == 0 || Flat(points[^1], point) > Near)
            points.Add(point);
    }

    static float Flat(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Y), new(b.X, b.Y));

    Place FindNearest(Vector3 position)
    {
        var (best, nearest) = (new Place(position, -1, -1), float.PositiveInfinity);
        foreach (var (a, b) in _links)
        {
            var (from, way) = (_points[a], _points[b] - _points[a]);
            var flat = new Vector2(way.X, way.Y);
            var offset = new Vector2(position.X - from.X, position.Y - from.Y);
            var along = flat == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(offset, flat) / flat.LengthSquared(), 0, 1);
            var place = from + way * along;
            var distance = Flat(place, position);
            if (distance >= nearest)
                continue;
            best = new(place, a, b);
            nearest = distance;
        }
        return best;
    }

    float Measure(int from, int to)
    {
        var ways = WaysTo(to);
        var length = 0f;
        for (var i = from; i != to; i = ways[i])
        {
            if (ways[i] < 0)
                return float.PositiveInfinity;
            length += Flat(_points[i], _points[ways[i]]);
        }
        return length;
    }

    /// <summary>The next point on the way to a goal from each point, found once for each goal that somebody walks to.</summary>
    int[] WaysTo(int goal)
    {
        if (_ways.TryGetValue(goal, out var known))
            return known;
        var neighbours = _neighbours ??= FindNeighbours();
        var next = new int[_points.Count];
        var lengths = new float[_points.Count];
        Array.Fill(next, -1);
        Array.Fill(lengths, float.PositiveInfinity);
        lengths[goal] = 0;
        var open = new PriorityQueue<int, float>();
        open.Enqueue(goal, 0);
        while (open.TryDequeue(out var at, out var length))
        {
            if (length > lengths[at])
                continue;
            foreach (var neighbour in neighbours[at])
            {
                var longer = length + Flat(_points[at], _points[neighbour]);
                if (longer >= lengths[neighbour])
                    continue;
                (lengths[neighbour], next[neighbour]) = (longer, at);
                open.Enqueue(neighbour, longer);
            }
        }
        _ways[goal] = next;
        return next;
    }

    List<int>[] FindNeighbours()
    {
        var neighbours = new List<int>[_points.Count];
        for (var i = 0; i < neighbours.Length; i++)
            neighbours[i] = [];
        foreach (var (a, b) in _links)
        {
            neighbours[a].Add(b);
            neighbours[b].Add(a);
        }
        return neighbours;
    }

    void Forget()
    {
        _neighbours = null;
        _ways.Clear();
    }
}

/// <summary>The answer to a request: the points to pass, or why there are none.</summary>
public sealed record NavigationPath(IReadOnlyList<Vector3> Points, string Error)
{
    public bool HasError => Error != "";
}
