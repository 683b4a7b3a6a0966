/*
 * Walks up from the folder of the test binaries to the first one that contains content/sounds, so
 * the tests must run from somewhere below the repository.
 */
using System.IO;

namespace Engine.Tests;

static class ContentFolder
{
    /// <summary>The repository's content/sounds, found from wherever the tests run.</summary>
    public static string Sounds
    {
        get
        {
            var folder = new DirectoryInfo(AppContext.BaseDirectory);
            while (folder != null && !Directory.Exists(Path.Combine(folder.FullName, "content", "sounds")))
                folder = folder.Parent;
            return Path.Combine(folder!.FullName, "content", "sounds");
        }
    }
}
