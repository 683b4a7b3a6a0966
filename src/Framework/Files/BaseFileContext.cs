using System.IO;
using System.Linq;
using Binding;
using Varnholt.Tools;

namespace SVCore;

/// <summary>
/// The base of the two file dialogs. They list files and folders, and lead through all folders below the one that they were opened with,
/// but never above it.
/// </summary>
public abstract class BaseFileContext : BaseUIContext
{
    protected readonly StringProperty _path = new("");
    protected readonly ListProperty<FileNode> list = new();

    Action<SelectedFileResult>? _onSelect;
    string _initialPath = "";

    protected string CurrentPath { get; private set; } = "";

    protected string Filter { get; private set; } = "*";

    [GameHotkey(InputActionType.NavBack)]
    public void Close() => CoreHub.ContextManager.Deactivate(this);

    /// <summary>Lists the current folder. If it cannot be read, the list stays as it is.</summary>
    /// <exception cref="IOException">The folder is gone, or may not be read.</exception>
    public virtual void Rebuild()
    {
        var folders = Directory.GetDirectories(CurrentPath).Order(StringComparer.OrdinalIgnoreCase).ToArray();
        var files = Directory.GetFiles(CurrentPath, Filter).Order(StringComparer.OrdinalIgnoreCase).ToArray();
        list.Clear();
        _path.Value = RelativeToStart(CurrentPath);
        if (CurrentPath != _initialPath)
        {
            AddNode(new(".", _initialPath, isFolder: true));
            AddNode(new("..", FileTools.NormalizePath(Path.GetDirectoryName(CurrentPath.TrimEnd('/'))!), isFolder: true));
        }
        foreach (var folder in folders)
            SpawnNode(folder, isFolder: true);
        foreach (var file in files)
            SpawnNode(file, isFolder: false);
    }

    protected static T Open<T>(string initialPath, string filter, Action<SelectedFileResult>? onSelect) where T : BaseFileContext
    {
        var dialog = CoreHub.ContextManager.Activate<T>();
        dialog._onSelect = onSelect;
        dialog._initialPath = FileTools.NormalizePathEnd(initialPath);
        dialog.CurrentPath = dialog._initialPath;
        dialog.Filter = filter;
        return dialog;
    }

    protected abstract void OnFileClicked(FileNode node);

    protected virtual void OnFolderClicked() { }

    protected FileNode? FindSelected() => list.Find(static node => node.Selected.Value);

    protected void Select(FileNode? selected)
    {
        foreach (var node in list)
            node.Selected.Value = node == selected;
    }

    protected void Choose(string fullPath)
    {
        Close();
        _onSelect?.Invoke(new(fullPath, RelativeToStart(fullPath)));   // last, because the caller may open the dialog again
    }

    protected void ListOnly(IEnumerable<string> files)
    {
        list.Clear();
        AddNode(new(".", _initialPath, isFolder: true));
        foreach (var file in files)
            SpawnNode(file, isFolder: false);
    }

    void SpawnNode(string fullPath, bool isFolder) => AddNode(new(FileTools.GetRelativePath(fullPath, CurrentPath), fullPath, isFolder));

    void AddNode(FileNode node)
    {
        node.OnClick += _ => Click(node);
        list.Add(node);
    }

    void Click(FileNode node)
    {
        if (!Directory.Exists(node.FullPath.Value))
        {
            Select(node);
            OnFileClicked(node);
            return;
        }
        var before = CurrentPath;
        CurrentPath = FileTools.NormalizePathEnd(node.FullPath.Value);
        try
        {
            Rebuild();
            OnFolderClicked();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            CurrentPath = before;
            CoreHub.Log(error);
        }
    }

    string RelativeToStart(string path) => FileTools.GetRelativePath(path, _initialPath);
}
