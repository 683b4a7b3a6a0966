using Engine;

namespace Desktop;

static class Program
{
    static int Main(string[] words)
    {
        Options options;
        try
        {
            options = Options.Parse(words);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}. The switches are listed in docs/development.md.");
            return 2;
        }
        var failed = false;
        Log.Written += line =>
        {
            failed |= line.Kind is LogKind.Error or LogKind.Exception;
            Console.Error.WriteLine($"{line.Kind}: {line.Text}");
        };
        if (options.Data != null) DataFolders.Player = options.Data;
        if (options.Seed is { } seed) Engine.Random.Seed(seed);
        if (options.Size is { } size) Screen.SetSize(size.Width, size.Height);
        MainThread.Enter();
        if (options.Draw == null) return 0;
        if (!Drawables.Open(options.Draw)) return 1;
        Photographer.Shoot(options.DrawFile, options.Moments.Count == 0 ? [0] : options.Moments);
        return failed ? 1 : 0;
    }
}
