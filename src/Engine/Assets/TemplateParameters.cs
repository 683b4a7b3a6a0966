using System.Linq;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// What a template leaves open. <c>&lt;Parameters art="cafe/vase-1" level="1"/&gt;</c> names its parameters, each with what it
/// is when nobody says more, and <c>{art}</c> stands for one in the attributes below. Whoever uses the template writes them
/// as attributes: <c>&lt;Use template="…" art="asian/vase-2"/&gt;</c>.
/// </summary>
static class TemplateParameters
{
    const string Element = "Parameters";

    /// <summary>Attributes that say something about a copy of a template, whatever its parameters are.</summary>
    static readonly string[] _taken =
    [
        "name", "active", "layer", "tag", "template", "path", "style",
        "position", "angle", "angles", "scale", "anchor", "pivot", "size", "fill",
    ];

    public static string[] NamesOf(XElement root) => [.. root.Elements(Element).Attributes().Select(a => a.Name.LocalName)];

    /// <summary>Puts values in place of the parameters: those of the user, or the template's own.</summary>
    public static void Fill(XElement root, XElement? user)
    {
        if (root.Element(Element) is not { } declared)
            return;
        var values = new List<(string Mark, string Value)>();
        foreach (var parameter in declared.Attributes())
        {
            var name = parameter.Name.LocalName;
            if (_taken.Contains(name))
                Assets.Report(ContentProblem.At(parameter, $"a parameter cannot be called \"{name}\": that is said of every copy"));
            values.Add(($"{{{name}}}", Replace(user?.Attribute(name)?.Value ?? parameter.Value, values)));
        }
        declared.Remove();
        foreach (var attribute in root.DescendantsAndSelf().Attributes())
            if (attribute.Value.Contains('{'))
                attribute.Value = Replace(attribute.Value, values);
    }

    static string Replace(string text, List<(string Mark, string Value)> values)
    {
        foreach (var (mark, value) in values)
            text = text.Replace(mark, value);
        return text;
    }
}
