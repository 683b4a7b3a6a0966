using System.IO;
using System.Linq;
using Binding;

namespace SVCore;

/// <summary>Asks which file to read. A search goes through all folders below the current one.</summary>
public sealed class UIFileLoadContext : BaseFileContext
{
    static readonly EnumerationOptions _everywhere = new()
    {
        RecurseSubdirectories = true,
        IgnoreInaccessible = true,
        MatchType = MatchType.Win32,
        AttributesToSkip = FileAttributes.ReparsePoint,   // links could lead round in a circle
    };

    readonly BoolProperty _enabled = new();

    /// <param name="filter">The names of the listed files, such as "*.json".</param>
    public static UIFileLoadContext Open(string initialPath, string filter, Action<SelectedFileResult>? onSelect)
    {
        var dialog = Open<UIFileLoadContext>(initialPath, filter, onSelect);
        dialog.Rebuild();
        return dialog;
    }

    public void Ok()
    {
        if (FindSelected() is { } selected)
            Choose(selected.FullPath.Value!);
        else
            Close();
    }

    /// <summary>Lists all files whose path contains the text; without a text, the current folder.</summary>
    public void GlobalSearch(string text)
    {
        if (string.IsNullOrEmpty(text))
        {
            Rebuild();
            return;
        }
        _enabled.Value = false;
        ListOnly(Directory.EnumerateFiles(CurrentPath, Filter, _everywhere)
            .Where(file => file[CurrentPath.Length..].Contains(text, StringComparison.CurrentCultureIgnoreCase))
            .Order(StringComparer.OrdinalIgnoreCase));
    }

    public override void Rebuild()
    {
        base.Rebuild();
        _enabled.Value = false;
    }

    protected override void OnFileClicked(FileNode node) => _enabled.Value = true;
}
