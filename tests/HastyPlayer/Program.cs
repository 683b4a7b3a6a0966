using System.Threading;
using Engine;
using HastyPlayer;
using SVCore;

// Buys clothes and saves as fast as it can, until somebody kills it: HastyPlayer FOLDER.
// It tells what it found, and the number of pieces each time the disk has them for sure.

DataFolders.Player = args[0];
GameLoop.Reset();
Log.Sink = static line => Console.Error.WriteLine($"{line.Kind}: {line.Text}");

// Ends with whoever started it, for then nobody is left to kill it.
new Thread(static () =>
{
    Console.In.ReadToEnd();
    Environment.Exit(0);
}) { IsBackground = true }.Start();

var root = new ShopRoot();
var start = NodeLifecycle.RunAsync(root);
PlayUntil(start);
PlayUntil(root.Storage.InitializeAsync());

var (purse, wardrobe) = (root.Storage.Get<PurseData>(), root.Storage.Get<WardrobeData>());
Console.WriteLine($"found {wardrobe.Pieces} {purse.Coins}");
while (true)
{
    Buy();
    var (saving, pieces) = (root.Storage.SaveDirty(), wardrobe.Pieces.Value);
    while (!saving.IsCompleted)
    {
        Buy();   // what is on its way to the disk must not see this
        GameLoop.Tick(1 / 60.0);
        Thread.Yield();
    }
    if (saving.Result)
        Console.WriteLine($"saved {pieces}");
}

void Buy()
{
    purse.Coins.Value--;
    wardrobe.Pieces.Value++;
    wardrobe.Newest.Add($"piece-{wardrobe.Pieces}");
    if (wardrobe.Newest.Count > 256)
        wardrobe.Newest.RemoveAt(0);
}

static void PlayUntil(Task task)
{
    while (!task.IsCompleted)
    {
        GameLoop.Tick(1 / 60.0);
        Thread.Sleep(1);
    }
    task.GetAwaiter().GetResult();
}
