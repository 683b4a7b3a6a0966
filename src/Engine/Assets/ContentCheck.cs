using System.Collections;
using System.Linq;
using System.Reflection;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Finds what is wrong in content although it could be read: references that somebody needs and nobody wrote, and whatever a part knows
/// of itself (<see cref="IContentCheck"/>).
/// </summary>
static class ContentCheck
{
    static Dictionary<object, ContentProblem>? _places;   // where everything is written; known only while checking

    /// <param name="assets">Everything, by its file. It is read while it is asked for.</param>
    public static List<ContentProblem> Run(IEnumerable<(string File, object? Asset)> assets)
    {
        var problems = new List<ContentProblem>();
        Assets.ProblemFound += Gather;
        var places = new Dictionary<object, ContentProblem>(ReferenceEqualityComparer.Instance);
        _places = places;
        try
        {
            var done = new HashSet<EngineObject>();
            foreach (var (file, asset) in assets)
                foreach (var part in PartsOf(asset))
                    Check(file, part);
            // Assets that are written inside others are checked too.
            foreach (var part in places.Keys.OfType<Asset>().Where(part => !done.Contains(part)).ToList())
                Check("", part);

            void Check(string file, EngineObject part)
            {
                done.Add(part);
                foreach (var (owner, text) in FindMistakes(part))
                    Report(file, part, owner, text);
                (part as IContentCheck)?.CheckContent(text => Report(file, part, part, text));
            }
        }
        finally
        {
            Assets.ProblemFound -= Gather;
            _places = null;
        }
        return problems;

        // What one asset says wrong is found again with all that are like it.
        void Gather(ContentProblem problem)
        {
            if (!problems.Contains(problem))
                problems.Add(problem);
        }

        void Report(string file, EngineObject part, object owner, string text)
        {
            if (!places.TryGetValue(owner, out var place) && !places.TryGetValue(part, out place))
                place = new(ContentProblem.RelativeName(file), 0, "");
            var problem = place with { Text = $"{part}: {text}" };
            // What stands in a shared template is checked again with everybody who uses it.
            if (!problems.Contains(problem))
                Assets.Report(problem);
        }
    }

    /// <summary>The place where something is written; none unless all content is being checked.</summary>
    public static ContentProblem PlaceOf(object part) => _places?.GetValueOrDefault(part) ?? new("", 0, "");

    public static void RememberPlace(object part, XElement element)
    {
        if (_places is { } places && !part.GetType().IsValueType)
            places[part] = ContentProblem.At(element, "");
    }

    /// <summary>Notes that a copy is written where its original is, for there its mistakes are mended.</summary>
    public static void RememberCopy(object original, object copy)
    {
        if (_places != null && _places.TryGetValue(original, out var place))
            _places[copy] = place;
    }

    static IEnumerable<EngineObject> PartsOf(object? asset) => asset switch
    {
        SceneObject o => o.GetAllInChildren<Component>(true),
        Asset one => [one],
        _ => [],
    };

    /// <summary>
    /// Finds references that allow no null and have none, and addresses where nothing is. What code finds by itself is nullable, or not
    /// authored.
    /// </summary>
    static IEnumerable<(object Owner, string Text)> FindMistakes(object owner)
    {
        foreach (var field in AuthoredField.Of(owner.GetType()))
        {
            var value = field.Get(owner);
            if (value == null && field.IsNeeded)
                yield return (owner, $"it needs \"{field.Name}\"");
            foreach (var record in RecordsIn(value))
                if (record is IAssetReference reference)
                {
                    if (reference.FindMistake() is { } mistake)
                        yield return (owner, $"{field.Name}: {mistake}");
                }
                else
                    foreach (var found in FindMistakes(record))
                        yield return found;
        }
    }

    static IEnumerable<object> RecordsIn(object? value) => value switch
    {
        null or string or EngineObject => [],
        IEnumerable list => list.Cast<object?>().SelectMany(RecordsIn),
        _ when IsRecord(value.GetType()) => [value],
        _ => [],
    };

    static bool IsRecord(Type type) =>
        !type.IsPrimitive && !type.IsEnum && (type.IsValueType || type.IsDefined(typeof(AuthoredAttribute)));
}

/// <summary>A part of an asset that names things which only it understands, such as a binding path.</summary>
public interface IContentCheck
{
    void CheckContent(Action<string> report);
}
