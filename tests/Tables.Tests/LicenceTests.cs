using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using Engine;
using Packing;

namespace Tables.Tests;

public sealed class LicenceTests
{
    [Fact]
    public void Whatever_the_game_consists_of_is_told_with_the_words_of_its_licence()
    {
        var project = Path.Combine(DataFolders.Content, "../src/Desktop");
        var output = new DirectoryInfo(AppContext.BaseDirectory);   // bin/Debug/net10.0
        var list = Path.Combine(project, "bin", output.Parent!.Name, output.Name, "restaurant.deps.json");
        var packages = (string)JsonNode.Parse(File.ReadAllText(Path.Combine(project, "obj/project.assets.json")))!["project"]!["restore"]!["packagesPath"]!;

        var chapters = Licences.Gather(list, packages).Split(new string(Licences.Rule, 80));

        var shipped = JsonNode.Parse(File.ReadAllText(list))!["libraries"]!.AsObject().Where(static library => (string?)library.Value!["type"] != "project").ToArray();
        Assert.NotEmpty(shipped);
        Assert.All(shipped, library =>
        {
            var chapter = Assert.Single(chapters, chapter => chapter.Split('\n').Contains(library.Key.Replace('/', ' ')));
            Assert.Contains("AS IS", chapter.Replace('-', ' '), StringComparison.OrdinalIgnoreCase);   // which every licence says
        });
        Assert.DoesNotContain("{copyright}", string.Concat(chapters));
    }
}
