using System.IO;
using System.Linq;
using Engine;

namespace DevTools.Tests;

/// <summary>What newcomers overlook when they add a guest, a machine or a window. The check of the content tells them each, with its place.</summary>
public sealed class NewcomerTests : IDisposable
{
    /// <summary>What is changed in which file, where that is told, and in which words.</summary>
    static readonly (string File, string Old, string New, string Place, string Says)[] _mistakes =
    [
        ("databases/guests", "id=\"Girl5\" type=\"Girl5\"", "id=\"Girl5\" type=\"Man5\"", "databases/guests", "Man5 and Girl5 have the same type 24"),
        ("databases/guests", "id=\"Girl7\" type=\"Girl7\"", "id=\"Girl7\"", "databases/guests", "Girl7 needs a \"type\""),
        ("databases/guests", "id=\"Girl1\"", "id=\"Man1\"", "databases/guests", "there is another ClientViewConfig with the id \"Man1\""),
        ("databases/guests", " viewRef=\"templates/people/Girl2\"", "", "databases/guests", "Girl2 needs \"viewRef\""),
        ("databases/guests", "templates/people/Girl3", "templates/people/Gril3", "databases/guests", "viewRef: no SceneObject \"templates/people/Gril3\"; near: \"templates/people/Girl3\""),
        ("templates/people/Vip1", "character=\"Girl\"", "character=\"Gril\"", "templates/people/Vip1", "there is no voice \"Gril\""),
        ("skeletons/Vip2", "people/Vip2", "people/Vpi2", "skeletons/Vip2", "no drawing \"people/Vpi2\"; near: \"people/Vip2\""),
        ("databases/guests", "<ClientViewConfig id=\"Girl4\" type=\"Girl4\" kind=\"Shopper\" viewRef=\"templates/people/Girl4\"/>", "", "templates/people/Girl4", "nobody comes who looks like Girl4"),
        ("worlds/winter-resort", "position=\"5.36 0.87", "position=\"4.1 0.87", "worlds/winter-resort", "Drink1Machine and Ingredient1Machine cover each other by"),
        ("worlds/winter-resort", "position=\"7.25 0.87", "position=\"9.25 0.87", "worlds/winter-resort", "Ingredient3Machine stands off the screen"),
        ("worlds/winter-resort", "", "", "worlds/winter-resort", "Ingredient3Machine: no way leads to its \"WaiterPoint\""),
        ("templates/cafe/waffle-machine", "waiter=\"0 -1.62", "waiter=\"0 -4.62", "worlds/cafe", "Food1Machine: \"WaiterPoint\" lies 4.5 units away"),
        ("worlds/cafe-ways", " links=\"street-out\"", "", "worlds/cafe-ways", "no way leads from \"street-out\" to \"street-in\""),
        ("worlds/cafe", "819c97f3-3284-568f-8317-fb340e3fb5a2", "4631d83c-2335-5fb1-ad5e-776f6d6ed50d", "worlds/cafe", "have the same id"),
        ("worlds/cafe", " id=\"17535a5e-106b-514f-8b58-d6b70f75dfce\"", "", "worlds/cafe", "the place for TableSingle2 needs an \"id\""),
        ("worlds/night-city", "productCode=\"Food2\"", "productCode=\"Food5\"", "worlds/night-city", "night-city has no Food5Machine"),
        ("worlds/night-city", "", "", "worlds/night-city", "the room has no place for Food2Machine"),
        ("templates/cafe/waffle-machine-3", "templates/equipment/slot", "templates/fx/steam", "worlds/cafe", "templates/cafe/waffle-machine-3 has 0 of 3 places for what is ready"),
        ("templates/cafe/coffee-machine", "BoxCollider offset=\"0 1.09\" size=\"2.52 2.38\"", "TimerView", "worlds/cafe", "templates/cafe/coffee-machine-1 has no collider"),
        ("templates/windows/UIPause", "<UIPauseContext ", "<UISettingsContext ", "scenes/Main", "\"templates/windows/UIPause\" has no UIPauseContext on its root"),
        ("templates/parts/file-dialog", "<RectMask/>", "", "templates/parts/file-dialog", "a long text would run out of it"),
        ("scenes/Main", "<SettingsState/>", "", "scenes/Main", "below it there is no object with a SettingsState"),
    ];

    readonly string _former = DataFolders.Content;
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public NewcomerTests()
    {
        GameLoop.Reset();
        string[] spoilt = ["databases", "templates", "skeletons", "worlds", "scenes"];
        foreach (var path in Directory.GetFileSystemEntries(_former))
            if (!spoilt.Contains(Path.GetFileName(path)))
                Directory.CreateSymbolicLink(Path.Combine(_folder, Path.GetFileName(path)), path);
        foreach (var file in spoilt.SelectMany(folder => Directory.GetFiles(Path.Combine(_former, folder), "*", SearchOption.AllDirectories)))
        {
            var copy = Path.Combine(_folder, Path.GetRelativePath(_former, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        DataFolders.Content = _folder;
    }

    public void Dispose()
    {
        DataFolders.Content = _former;
        GameLoop.Reset();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void Each_thing_that_is_forgotten_is_told_with_its_place()
    {
        foreach (var (name, old, wrong, _, _) in _mistakes)
        {
            var file = Path.Combine(_folder, name + ".xml");
            var text = File.ReadAllText(file);
            Assert.Contains(old, text);
            File.WriteAllText(file, old == "" ? text : text.Replace(old, wrong));
        }
        var problems = Assets.CheckAll();
        Assert.All(_mistakes, mistake => Assert.Contains(problems, problem => problem.Text.Contains(mistake.Says)
            && problem.Line > 0 && problem.File.EndsWith($"{mistake.Place}.xml", StringComparison.Ordinal)));
    }
}
