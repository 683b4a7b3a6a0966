using System.IO;
using Engine;
using Game.Config;
using Game.Shop;
using Game.Startup;
using Newtonsoft.Json;

namespace Tables;

/// <summary>Makes content/built out of all tables. After any mistake the folder stays as it was.</summary>
static class BuiltContent
{
    /// <summary>Makes the folder. False when other content has a mistake, which is written to the console here.</summary>
    /// <param name="onSound">Called when there is no mistake, before anything is replaced.</param>
    public static bool TryMake(Mistakes mistakes, Action? onSound = null)
    {
        var problems = 0;
        Assets.ProblemFound += Tell;
        var folder = Directory.CreateTempSubdirectory("restaurant-tables-").FullName;
        try
        {
            if (Assets.Load<RestaurantDB>("databases/restaurants") is not { } restaurants || problems > 0)
                return false;
            var last = Write(folder, restaurants, mistakes);
            if (mistakes.Count + problems > 0)
                return problems == 0;
            onSound?.Invoke();
            TakeOver(folder, last);
            return true;
        }
        catch (MissingColumnException e)
        {
            mistakes.Add(e.File, 1, e.Message);
            return problems == 0;
        }
        finally
        {
            Assets.ProblemFound -= Tell;
            Directory.Delete(folder, recursive: true);
        }

        void Tell(ContentProblem problem)
        {
            problems++;
            Console.Error.WriteLine($"{problem.File}({Math.Max(1, problem.Line)}): error CONTENT: {problem.Text}");
        }
    }

    /// <returns>The file that has to be written last, because its date tells the build that the whole folder is new.</returns>
    static string Write(string folder, RestaurantDB restaurants, Mistakes mistakes)
    {
        var databaseFolder = Path.Combine(folder, "databases");
        Directory.CreateDirectory(databaseFolder);
        var packet = new DocumentMaker(restaurants.Count, mistakes).Make(out var databases, out var specialLots, databaseFolder);
        for (var i = 0; i < restaurants.Count; i++)
            databases.Write(i + 1, restaurants[i]);
        new GiftTables(databaseFolder, mistakes).Write();
        var config = Path.Combine(folder, "GameConfig.json");
        if (mistakes.Count > 0)
            return config;
        File.WriteAllText(Path.Combine(folder, "document.json"), Write(packet));
        File.WriteAllText(Path.Combine(folder, Path.GetFileName(TradesDB.SpecialLotsFile)), Write(specialLots));
        File.WriteAllText(config, Write(packet.ToGameConfig(restaurants)));
        return config;
    }

    static void TakeOver(string folder, string last)
    {
        var built = Path.Combine(DataFolders.Content, "built");
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            if (file != last)
                Move(file);
        Move(last);
        File.SetLastWriteTimeUtc(Path.Combine(built, Path.GetFileName(last)), Calendar.DeviceNow.ToUniversalTime());

        void Move(string file)
        {
            var to = Path.Combine(built, Path.GetRelativePath(folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            File.Move(file, to, overwrite: true);
        }
    }

    static string Write(object document) =>
        JsonConvert.SerializeObject(document, new JsonSerializerSettings { NullValueHandling = NullValueHandling.Ignore });
}
