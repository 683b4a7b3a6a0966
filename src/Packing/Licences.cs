using System.IO;
using System.Linq;
using System.Reflection;
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Packing;

/// <summary>
/// The licences of all packages that a program consists of, .NET among them. Most packages bring their text; of some there is only
/// the name of a common licence, whose words lie in the folder Licences. A text there that is called like a package tells of what else is in it.
/// </summary>
public static class Licences
{
    /// <summary>Stands in lines between the licences, and in none of them.</summary>
    public const char Rule = '═';

    static readonly string[] _names = ["LICENSE", "LICENCE", "NOTICE", "THIRD-PARTY-NOTICES"];

    /// <param name="list">PROGRAM.deps.json, which names all packages.</param>
    /// <param name="packages">The folder in which they lie.</param>
    public static string Gather(string list, string packages)
    {
        // Packages of one maker say the same, and need saying it once.
        var texts = NamesIn(list).Select(package => (Package: package, Text: TextOf(package, packages))).GroupBy(static one => one.Text)
            .Select(static same => $"{string.Join("\n", same.Select(static one => one.Package.Replace('/', ' ')))}\n\n{same.Key}");
        var line = new string(Rule, 80);
        return $"This game contains the following works of others.\n\n{line}\n{string.Join($"\n{line}\n", texts)}";
    }

    /// <summary>As "NAME/VERSION".</summary>
    public static IEnumerable<string> NamesIn(string list) => JsonNode.Parse(File.ReadAllText(list))!["libraries"]!.AsObject()
        .Where(static library => (string?)library.Value!["type"] is "package" or "runtimepack").Select(static library => library.Key.Replace("runtimepack.", ""));

    static string TextOf(string package, string packages)
    {
        var (folder, name) = (Path.Combine(packages, package.ToLowerInvariant()), package[..package.IndexOf('/')]);
        var description = XDocument.Load(Directory.GetFiles(folder, "*.nuspec").Single()).Root!.Elements().Single(static e => e.Name.LocalName == "metadata");
        var texts = Directory.GetFiles(folder).Where(static file => _names.Contains(Path.GetFileNameWithoutExtension(file).ToUpperInvariant())).Order(StringComparer.Ordinal)
            .Select(File.ReadAllText).ToList();
        var licence = Say("license");
        if (texts.Count == 0 && Find(licence) is { } common)
            texts.Add(common.Replace("{copyright}", Say("copyright").StartsWith("Copyright") ? Say("copyright") : $"Copyright (c) {Say("authors")}"));
        if (texts.Count == 0)
            throw new FormatException($"{package} brings no text of its licence \"{licence}\"; write it into src/Packing/Licences/{licence}.txt");
        if (Find(name) is { } more)
            texts.Add(more);
        return string.Join("\n", texts.Select(static text => text.Replace("\r", "").Trim('\uFEFF', '\n') + "\n"));

        string Say(string what) => description.Elements().FirstOrDefault(e => e.Name.LocalName == what)?.Value.Trim() ?? "";
    }

    static string? Find(string name)
    {
        using var text = Assembly.GetExecutingAssembly().GetManifestResourceStream(name);
        return text == null ? null : new StreamReader(text).ReadToEnd();
    }
}
