using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Engine;

namespace Desktop;

/// <summary>
/// Runs the program that makes content out of the tables of levels, equipment and guests. The build runs it too, but a table may have
/// changed since then.
/// </summary>
static partial class TableCheck
{
    /// <summary>The mistakes in the tables. Where the game is without its sources, there are no tables to check.</summary>
    public static string[] Run()
    {
        var output = new DirectoryInfo(AppContext.BaseDirectory);   // bin/Debug/net10.0
        var program = Path.Combine(DataFolders.Content, "../src/Tables/bin", output.Parent!.Name, output.Name, "Tables.dll");
        if (!File.Exists(program))
            return [];
        using var tables = Process.Start(new ProcessStartInfo("dotnet", [program, DataFolders.Content]) { RedirectStandardError = true })!;
        var mistakes = tables.StandardError.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        tables.WaitForExit();
        return [.. mistakes.Select(static line => BuildWords().Replace(line, "): "))];
    }

    /// <summary>The part of a line that only the build needs: the column and the kind of the mistake.</summary>
    [GeneratedRegex(@"(,\d+)?\): error [A-Z]+: ")]
    private static partial Regex BuildWords();
}
