using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Engine;

namespace Desktop;

/// <summary>
/// The tables of levels, equipment and guests are read by a program of their own, which the build runs. Here it runs again, so that a
/// table that has changed since the last build is checked too, and all else with what it says now.
/// </summary>
static partial class TableCheck
{
    /// <summary>What is wrong with the tables. Nothing where only the game is, without its sources.</summary>
    public static string[] Run()
    {
        var output = new DirectoryInfo(AppContext.BaseDirectory);   // bin/Debug/net10.0
        var program = Path.Combine(DataFolders.Content, "../src/Tables/bin", output.Parent!.Name, output.Name, "Tables.dll");
        if (!File.Exists(program))
            return [];
        using var tables = Process.Start(new ProcessStartInfo("dotnet", [program, DataFolders.Content]) { RedirectStandardError = true })!;
        var said = tables.StandardError.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        tables.WaitForExit();
        return [.. said.Select(static line => BuildWords().Replace(line, "): "))];
    }

    /// <summary>A column and the kind of mistake, which the build wants to be told.</summary>
    [GeneratedRegex(@"(,\d+)?\): error [A-Z]+: ")]
    private static partial Regex BuildWords();
}
