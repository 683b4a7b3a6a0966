using System.IO;
using Engine;
using Game.Config;
using Game.Shop;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Tables;

/// <summary>
/// Makes out of the tables in content/config/balance what the game reads: the configuration document, the copy of it that comes
/// with the game, and the databases of each restaurant. Any mistake in a table ends the build.
/// </summary>
static class Program
{
    public static int Main(string[] words)
    {
        if (words is not [var content])
        {
            Console.Error.WriteLine("Which content folder?");
            return 2;
        }
        DataFolders.Content = content;
        MainThread.Enter();
        ContentTypes.Include(typeof(GameConfig).Assembly);
        ConvertersInstaller.Initialize();
        var mistakes = new Mistakes();
        var problems = 0;
        Assets.ProblemFound += problem =>
        {
            problems++;
            Console.Error.WriteLine($"{problem.File}({Math.Max(1, problem.Line)}): error CONTENT: {problem.Text}");
        };
        var restaurants = Assets.Load<RestaurantDB>("databases/restaurants");
        if (restaurants == null || problems > 0)
            return 1;
        var built = Path.Combine(DataFolders.Content, "built");
        var folder = Path.Combine(built, "databases");
        Directory.CreateDirectory(folder);
        var packet = new DocumentMaker(restaurants.Count, mistakes).Make(out var databases, out var specialLots, folder);
        for (var i = 0; i < restaurants.Count; i++)
            databases.Write(i + 1, restaurants[i]);
        new GiftTables(folder, mistakes).Write();
        mistakes.Print();
        if (mistakes.Count + problems > 0)
            return 1;
        File.WriteAllText(Path.Combine(built, "document.json"), Write(packet));
        File.WriteAllText(Path.Combine(built, Path.GetFileName(TradesDB.SpecialLotsFile)), Write(specialLots));
        // Last, for its date tells the build that all of it is new.
        File.WriteAllText(Path.Combine(built, "GameConfig.json"), Write(packet.ToGameConfig(restaurants)));
        return 0;
    }

    static string Write(object document) => JsonConvert.SerializeObject(document, new JsonSerializerSettings { NullValueHandling = NullValueHandling.Ignore });
}
