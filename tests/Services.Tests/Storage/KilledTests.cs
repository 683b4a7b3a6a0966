using System.Diagnostics;
using System.IO;
using System.Linq;
using HastyPlayer;

namespace Services.Tests.Storage;

public sealed class KilledTests
{
    const int GamesAtOnce = 4;

    /// <summary>KILLS=1000 dotnet test --filter Killed is the long run.</summary>
    static readonly int _kills = int.Parse(Environment.GetEnvironmentVariable("KILLS") ?? "40");

    [Fact]
    public async Task A_game_that_is_killed_goes_on_from_its_last_save() =>
        await Task.WhenAll(Enumerable.Range(0, GamesAtOnce).Select(seed => PlayAndKillAsync(seed, _kills / GamesAtOnce)));

    static async Task PlayAndKillAsync(int seed, int kills)
    {
        var folder = Directory.CreateTempSubdirectory("restaurant-killed-").FullName;
        var random = new Random(seed);
        var saved = 0;
        for (var kill = 0; kill <= kills; kill++)
        {
            using var game = Process.Start(new ProcessStartInfo("dotnet", [typeof(PurseData).Assembly.Location, folder])
            {
                RedirectStandardInput = true,   // closes with us
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            using var end = new Ending(game);
            var complaints = game.StandardError.ReadToEndAsync();
            var found = await game.StandardOutput.ReadLineAsync() ?? $"nothing: {await complaints}";
            Assert.StartsWith("found ", found);
            var (pieces, coins) = (int.Parse(found.Split(' ')[1]), int.Parse(found.Split(' ')[2]));
            Assert.True(pieces >= saved, $"Start {kill} found {pieces} pieces, but {saved} were on the disk.");
            Assert.Equal(PurseData.AtFirst, coins + pieces);

            // The first saves take long, so time alone would kill most games before they have written anything.
            saved = pieces;
            for (var saves = random.Next(5); saves > 0; saves--)
                saved = ParseSaved((await game.StandardOutput.ReadLineAsync())!);
            await Task.Delay(random.Next(20));
            game.Kill();
            var told = (await game.StandardOutput.ReadToEndAsync()).Split('\n')[..^1];   // the kill may have cut the last line short
            if (told.Length > 0)
                saved = ParseSaved(told[^1]);
            Assert.DoesNotContain("[Storage]", await complaints);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Ends the game when a test has failed before it could kill it. It would play for ever.</summary>
    sealed class Ending(Process game) : IDisposable
    {
        public void Dispose() => game.Kill();
    }

    static int ParseSaved(string line) => int.Parse(line.AsSpan("saved ".Length));
}
