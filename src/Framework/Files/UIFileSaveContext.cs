using System.IO;
using Binding;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace SVCore;

/// <summary>Asks where to write a file: in place of one that exists, or under a new name.</summary>
public sealed class UIFileSaveContext : BaseFileContext
{
    readonly StringProperty _fileName = new("");
    string _defaultExtension = "";

    /// <param name="filter">The names of the listed files, such as "*.json".</param>
    /// <param name="defaultExtension">The ending for names without one, such as ".json".</param>
    public static UIFileSaveContext Open(string initialPath, string filter, string defaultExtension, Action<SelectedFileResult>? onSelect)
    {
        var dialog = Open<UIFileSaveContext>(initialPath, filter, onSelect);
        dialog._defaultExtension = defaultExtension;
        dialog.Rebuild();
        return dialog;
    }

    /// <summary>
    /// Chooses the marked file or the written name. When the name is empty or leads to another folder, the dialog stays open.
    /// </summary>
    public void Ok()
    {
        if (FindSelected() is { } selected)
        {
            Choose(selected.FullPath.Value!);
            return;
        }
        var name = (_fileName.Value ?? "").Trim();
        if (name is "" or "." or ".." || name.IndexOfAny(Path.GetInvalidFileNameChars()) >= 0 || name.IndexOfAny(['/', '\\']) >= 0)
            return;
        if (!Path.HasExtension(name))
            name += _defaultExtension;
        Choose(FileTools.NormalizePath(CurrentPath) + name);
    }

    protected override void OnWake()
    {
        base.OnWake();
        _fileName.Subscribe(_ => Select(null)).AddTo(OnDestroyDisposables);
    }

    protected override void OnFileClicked(FileNode node) => _fileName.Value = node.Name.Value;

    protected override void OnFolderClicked() => _fileName.Value = "";
}
