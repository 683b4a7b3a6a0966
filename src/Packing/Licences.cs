using System.IO;
using System.Linq;
using System.Reflection;
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Packing;

/// <summary>
/// Gathers the licences of all packages that a program consists of, also that of .NET. Most packages bring the text of their licence.
/// Others only name a common one, whose text lies in the folder Licences. A text there that has the name of a package is added to that
/// package's licence.
/// </summary>
public static class Licences
{
    /// <summary>The sign of which the lines between the licences consist. No licence contains it.</summary>
    public const char Rule = '═';

    static readonly string[] _names = ["LICENSE", "LICENCE", "NOTICE", "THIRD-PARTY-NOTICES"];

    /// <param name="list">The file PROGRAM.deps.json, which names all packages.</param>
    /// <param name="packages">The folder with the packages.</param>
    public static string Gather(string list, string packages)
    {
        // Packages of one maker often have the same licence, which is written only once.
        var texts = NamesIn(list)
            .GroupBy(package => TextOf(package, packages))
            .Select(static same => $"{string.Join("\n", same.Select(static package => package.Replace('/', ' ')))}\n\n{same.Key}");
        var line = new string(Rule, 80);
        return $"This game contains the following works of others.\n\n{line}\n{string.Join($"\n{line}\n", texts)}";
    }

    /// <summary>The names of all packages, each as "NAME/VERSION".</summary>
    public static IEnumerable<string> NamesIn(string list) => JsonNode.Parse(File.ReadAllText(list))!["libraries"]!.AsObject()
        .Where(static library => (string?)library.Value!["type"] is "package" or "runtimepack")
        .Select(static library => library.Key.Replace("runtimepack.", ""));

    static string TextOf(string package, string packages)
    {
        var folder = Path.Combine(packages, package.ToLowerInvariant());
        var texts = Directory.GetFiles(folder)
            .Where(static file => _names.Contains(Path.GetFileNameWithoutExtension(file).ToUpperInvariant()))
            .Order(StringComparer.Ordinal)
            .Select(File.ReadAllText)
            .ToList();
        if (texts.Count == 0)
            texts.Add(CommonTextOf(package, folder));
        if (Find(package[..package.IndexOf('/')]) is { } more)
            texts.Add(more);
        return string.Join("\n", texts.Select(static text => text.Replace("\r", "").Trim('\uFEFF', '\n') + "\n"));
    }

    /// <summary>The text of the common licence that a package only names.</summary>
    static string CommonTextOf(string package, string folder)
    {
        var description = XDocument.Load(Directory.GetFiles(folder, "*.nuspec").Single()).Root!.Elements()
            .Single(static element => element.Name.LocalName == "metadata");
        var licence = Read("license");
        if (Find(licence) is not { } text)
        {
            throw new FormatException(
                $"{package} brings no text of its licence \"{licence}\"; write it into src/Packing/Licences/{licence}.txt");
        }
        var copyright = Read("copyright");
        if (!copyright.StartsWith("Copyright"))
            copyright = $"Copyright (c) {Read("authors")}";
        return text.Replace("{copyright}", copyright);

        string Read(string name) => description.Elements().FirstOrDefault(element => element.Name.LocalName == name)?.Value.Trim() ?? "";
    }

    static string? Find(string name)
    {
        using var text = Assembly.GetExecutingAssembly().GetManifestResourceStream(name);
        return text == null ? null : new StreamReader(text).ReadToEnd();
    }
}
