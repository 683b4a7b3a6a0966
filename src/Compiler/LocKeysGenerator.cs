using System.Collections.Immutable;
using System.IO;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Compiler;

/// <summary>
/// Makes the class LocKeys out of the text tables, with a name for every text. Code that asks for a text which has left its table
/// no longer builds.
/// </summary>
[Generator(LanguageNames.CSharp)]
public sealed class LocKeysGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var tables = context.AdditionalTextsProvider.Where(file => file.Path.EndsWith(".tsv", StringComparison.Ordinal))
            .Select((file, token) => (Name: Path.GetFileNameWithoutExtension(file.Path), Keys: ReadKeys(file.GetText(token)?.ToString() ?? "")))
            .Where(table => table.Name != "languages").Collect();
        context.RegisterSourceOutput(tables, static (output, all) =>
        {
            if (!all.IsEmpty)
                output.AddSource("LocKeys.g.cs", Write(all));
        });
    }

    /// <summary>The keys of a table as one text, so that the compiler sees whether anything changed but the languages.</summary>
    static string ReadKeys(string table) =>
        string.Join("\n", table.Split('\n').Skip(1).Select(line => line.Split('\t')[0].Trim()).Where(key => key != ""));

    static string Write(ImmutableArray<(string Name, string Keys)> tables)
    {
        var code = new StringBuilder("namespace Game;\n\n/// <summary>Every text of the game by its name in the tables.</summary>\npublic static class LocKeys\n{\n");
        // A folder of its own can add to a table.
        foreach (var table in tables.GroupBy(t => t.Name, t => t.Keys).OrderBy(t => t.Key, StringComparer.Ordinal))
        {
            code.Append($"    public static class {table.Key}\n    {{\n");
            foreach (var key in table.SelectMany(keys => keys.Split(['\n'], StringSplitOptions.RemoveEmptyEntries)).Distinct())
                code.Append($"        public static SVCore.LocKey {NameOf(key)} => new(\"{table.Key}\", \"{key}\");\n");
            code.Append("    }\n\n");
        }
        return code.Append("}\n").ToString();
    }

    /// <summary>"Window/LevelBriefing/boosters_lock" becomes WindowLevelBriefingBoostersLock.</summary>
    static string NameOf(string key)
    {
        var name = new StringBuilder();
        var starts = true;
        foreach (var sign in key)
        {
            if (char.IsLetterOrDigit(sign))
                name.Append(starts ? char.ToUpperInvariant(sign) : sign);
            starts = !char.IsLetterOrDigit(sign);
        }
        return name.ToString();
    }
}
