using Binding;

namespace SVCore;

/// <summary>A row of a file dialog: a file, or a folder to go into.</summary>
public sealed class FileNode : BaseListElementData
{
    public readonly BoolProperty Selected = new();
    public readonly BoolProperty IsFolder = new();
    public readonly StringProperty Name = new("");
    public readonly StringProperty FullPath = new("");

    public FileNode() { }

    public FileNode(string name, string fullPath, bool isFolder = false)
    {
        Name.Value = name;
        FullPath.Value = fullPath;
        IsFolder.Value = isFolder;
    }
}

/// <summary>The file that the player has chosen in a file dialog.</summary>
/// <param name="RelativePath">The path from the folder that the dialog was opened with.</param>
public sealed record SelectedFileResult(string FullPath, string RelativePath);
