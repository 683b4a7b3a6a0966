using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Assets that say only in what they differ from another one: like="animators/machine" on the root element.
/// </summary>
static class Inheritance
{
    const string Like = "like";

    /// <summary>The elements from which an asset is read, the one that all others build on first.</summary>
    public static List<XElement> LineOf(XElement root)
    {
        List<XElement> line = [root];
        while (line[0].Attribute(Like) is { } like)
        {
            var parent = Assets.ReadRoot(like.Value);
            if (parent == null)
            {
                var hint = Nearest.Hint(like.Value, Assets.PathsOf(typeof(Asset)));
                Assets.Report(ContentProblem.At(like, $"there is no \"{like.Value}\" to be like{hint}"));
            }
            else if (parent.Name != root.Name)
                Assets.Report(ContentProblem.At(like, $"\"{like.Value}\" is a {parent.Name.LocalName}, not a {root.Name.LocalName}"));
            else if (line.Exists(e => e.BaseUri == parent.BaseUri))
                Assets.Report(ContentProblem.At(like, "it is like itself in the end"));
            else
            {
                line.Insert(0, parent);
                continue;
            }
            break;
        }
        return line;
    }

    /// <summary>
    /// The parts of an asset and of all that it is like. What has the name of a former part takes its place, the rest follows.
    /// </summary>
    public static List<XElement> PartsOf(IEnumerable<XElement> line)
    {
        var parts = new List<XElement>();
        foreach (var element in line)
        {
            var former = parts.Count;
            foreach (var part in element.Elements())
            {
                var place = parts.FindIndex(0, former, p => HasSameName(p, part));
                if (place >= 0)
                    parts[place] = part;
                else
                    parts.Add(part);
            }
        }
        return parts;
    }

    static bool HasSameName(XElement one, XElement other) =>
        one.Name == other.Name && other.Attribute("name") is { } name && (string?)one.Attribute("name") == name.Value;
}
