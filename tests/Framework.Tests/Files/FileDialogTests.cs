/*
 * Drives the dialogs for loading and saving files against a real temporary folder with a small
 * tree of files. The constructor writes the files and the window templates and starts a game with
 * one state that does nothing. The tests then open a dialog, act on it through its bound
 * properties as the interface would, confirm, and look at the choices that the callback noted in a
 * list. Frames are played where a window has to appear or vanish first.
 */
using System.IO;
using System.Linq;
using Binding;
using Engine;
using SVCore;

namespace Framework.Tests.Files;

public sealed class FileDialogTests : GameTest
{
    sealed class Beginning : BaseState, IStartState
    {
        public Task StartGameAsync() => Task.CompletedTask;
    }

    readonly string _folder = Directory.CreateTempSubdirectory().FullName.Replace('\\', '/');
    readonly List<SelectedFileResult> _chosen = [];

    public FileDialogTests()
    {
        // The text file must be left out by the "*.json" pattern, and the nested folders give the
        // dialogs two levels to walk and search.
        foreach (var file in (string[])["level2.json", "Level1.json", "notes.txt", "old/Level0.json", "old/older/level.json"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file))!);
            File.WriteAllText(Path.Combine(_folder, file), "");
        }
        WriteWindow<UIFileSaveContext>();
        WriteWindow<UIFileLoadContext>();
        StartGame(typeof(Beginning));
    }

    public override void Dispose()
    {
        // The game ends before its files go. The base class removes its own content folder, which
        // is a different one.
        base.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>
    /// Bound properties are looked up by name, so renaming one in a dialog shows up here only when
    /// the tests run.
    /// </summary>
    static ListProperty<FileNode> ListOf(BaseFileContext dialog) => (ListProperty<FileNode>)((IBindingTarget)dialog).GetProperty("list")!;

    static StringProperty TextOf(BaseFileContext dialog, string name) => (StringProperty)((IBindingTarget)dialog).GetProperty(name)!;

    static string Names(BaseFileContext dialog) => string.Join(" ", ListOf(dialog).GetValue().Select(node => node.Name.Value));

    static void Click(BaseFileContext dialog, string name) => ListOf(dialog).Find(node => node.Name.Value == name)!.ClickFromUI();

    /// <summary>Notes the chosen file, with the same separators on each system.</summary>
    void Remember(SelectedFileResult chosen) => _chosen.Add(chosen with { FullPath = chosen.FullPath.Replace('\\', '/') });

    UIFileSaveContext OpenSave()
    {
        var dialog = UIFileSaveContext.Open(_folder, "*.json", ".json", Remember);
        // Twenty frames are a third of a second, enough for the window animation of 0.2 seconds.
        PlayFrames(20);
        return dialog;
    }

    [Theory]
    [InlineData("")]
    [InlineData("/")]
    public void A_dialog_walks_below_its_folder_and_back(string end)
    {
        var dialog = UIFileLoadContext.Open(_folder + end, "*.json", Remember);
        Assert.Equal("old Level1.json level2.json", Names(dialog));
        Click(dialog, "old");
        // Below the top, ".." leads one level up and "." straight back to the top. Folders are
        // listed before files.
        Assert.Equal((". .. older Level0.json", "old/"), (Names(dialog), TextOf(dialog, "_path").Value));
        Click(dialog, "older");
        Click(dialog, "..");
        Assert.Equal("old/", TextOf(dialog, "_path").Value);
        Click(dialog, ".");
        Assert.Equal("old Level1.json level2.json", Names(dialog));
    }

    [Fact]
    public void A_file_to_read_is_searched_chosen_and_told()
    {
        var dialog = UIFileLoadContext.Open(_folder, "*.json", Remember);
        var canConfirm = (BoolProperty)((IBindingTarget)dialog).GetProperty("_enabled")!;
        PlayFrames(20);
        // The search ignores case and covers the whole tree, so hits carry their relative path.
        // The folder entry "." stays in the list as the way back.
        dialog.GlobalSearch("LEVEL0");
        Assert.Equal(". old/Level0.json", Names(dialog));
        Assert.False(canConfirm.Value);
        Click(dialog, "old/Level0.json");
        Assert.True(canConfirm.Value);

        dialog.Ok();
        PlayFrames(30);
        Assert.Equal([new(_folder + "/old/Level0.json", "old/Level0.json")], _chosen);
        // After closing, the window may be hidden or already destroyed; the first check keeps the
        // second from being asked of a dead object.
        Assert.False(dialog.IsAlive() && dialog.IsVisible);
    }

    [Theory]
    [InlineData("new", "new.json")]
    [InlineData("new.txt", "new.txt")]
    public void A_typed_name_gets_the_usual_ending(string typed, string written)
    {
        var dialog = OpenSave();
        Click(dialog, "old");
        TextOf(dialog, "_fileName").Value = typed;
        dialog.Ok();
        Assert.Equal([new($"{_folder}/old/{written}", $"old/{written}")], _chosen);
    }

    [Theory]
    [InlineData("")]
    [InlineData("  ")]
    [InlineData("..")]
    [InlineData("../escaped")]
    public void Without_a_proper_name_nothing_is_saved(string typed)
    {
        var dialog = OpenSave();
        TextOf(dialog, "_fileName").Value = typed;
        dialog.Ok();
        PlayFrames(30);
        Assert.Empty(_chosen);
        Assert.True(dialog.IsVisible);
    }

    [Fact]
    public void A_choice_may_lead_to_the_next_one()
    {
        // The callback opens a dialog of the same kind while the first is being confirmed. The
        // window fetched below must be visible in the end, so closing after the first choice must
        // not hide what the callback opened.
        UIFileSaveContext.Open(_folder, "*.json", ".json", _ => OpenSave());
        PlayFrames(20);
        var dialog = CoreHub.ContextManager.Get<UIFileSaveContext>();
        Click(dialog, "level2.json");
        dialog.Ok();
        PlayFrames(40);
        Assert.True(dialog.IsVisible);
    }

    [Fact]
    public void A_clicked_file_is_written_over()
    {
        var dialog = OpenSave();
        Click(dialog, "level2.json");
        Assert.Equal("level2.json", TextOf(dialog, "_fileName").Value);
        dialog.Ok();
        Assert.Equal("level2.json", _chosen.Single().RelativePath);
    }
}
