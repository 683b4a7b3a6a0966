using System.Diagnostics;
using System.IO;
using System.Linq;
using Engine;

namespace Benchmarks.Drawing;

/// <summary>How long all pictures take from nothing, and from the cache.</summary>
static class PictureStart
{
    public static void Run()
    {
        DataFolders.Cache = Directory.CreateTempSubdirectory("restaurant-").FullName;
        foreach (var round in (string[])["cold", "cached", "cached"])
        {
            GameLoop.Reset();
            var start = Stopwatch.GetTimestamp();
            var sprites = SpriteLibrary.PathsIn().Select(SpriteLibrary.Find).ToArray();
            var found = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            foreach (var sprite in sprites)
                PictureLoader.Ask(sprite.Picture);
            PictureLoader.Finish();
            var all = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Console.WriteLine($"{sprites.Length} pictures, {round}: {all:0} ms, of which {found:0} to find them");
        }
        Directory.Delete(DataFolders.Cache, true);
    }
}
