using Engine;
using Game.Config;
using Varnholt.Tools;

namespace Tables;

/// <summary>
/// Turns the tables in content/config/balance into the files that the game reads: the configuration document, the copy of it that comes
/// with the game, and the databases of each restaurant. Any mistake in a table ends the build. A table that is named on the command line is
/// imported first.
/// </summary>
static class Program
{
    public static int Main(string[] words)
    {
        if (words is not ([_] or [_, _]))
        {
            Console.Error.WriteLine("Which content folder? A table that shall be imported follows it.");
            return 2;
        }
        DataFolders.Content = words[0];
        MainThread.Enter();
        ContentTypes.Include(typeof(GameConfig).Assembly);
        ConvertersInstaller.Initialize();
        return words is [_, var table] ? Import(table) : Make();
    }

    static int Make()
    {
        var mistakes = new Mistakes();
        var isSound = BuiltContent.TryMake(mistakes);
        mistakes.Print();
        return isSound && mistakes.Count == 0 ? 0 : 1;
    }

    static int Import(string table)
    {
        Action<LogLine> print = static line => (line.Kind == LogKind.Message ? Console.Out : Console.Error).WriteLine(line.Text);
        Log.Written += print;
        var import = new BalanceImporter { Name = "the balance", SpreadSheetID = table }.ImportAsync();
        Log.Written -= print;
        return import.IsCompletedSuccessfully ? 0 : 1;
    }
}
