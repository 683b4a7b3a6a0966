/*
 * Chooses a packing job by the first word and the count of words, and turns its outcome into the
 * exit code: 0 for done, 1 for a failed job, 2 for words that fit no job.
 */
using System.IO;

namespace Packing;

/// <summary>Makes the files beside the published game: <c>icons ART FOLDER</c> and <c>licences DEPS.json PACKAGES FILE</c>.</summary>
static class Program
{
    static int Main(string[] words)
    {
        try
        {
            switch (words)
            {
                case ["icons", var art, var folder]:
                    Icons.Draw(art, folder);
                    return 0;
                case ["licences", var list, var packages, var file]:
                    File.WriteAllText(file, Licences.Gather(list, packages));
                    return 0;
                default:
                    Console.Error.WriteLine("icons ART FOLDER, or licences DEPS.json PACKAGES FILE");
                    return 2;
            }
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            // A missing input file is an IOException and ends here in one line; other kinds of
            // exception leave Main.
            Console.Error.WriteLine($"error PACKING: {e.Message}");
            return 1;
        }
    }
}
