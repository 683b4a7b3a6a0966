using System.Linq;
using BenchmarkDotNet.Running;
using Benchmarks.Drawing;
using Benchmarks.Events;
using Benchmarks.Level;
using Benchmarks.Play;
using Benchmarks.Services;

// dotnet run -c Release --project benchmarks -- --filter '*' --job short
// dotnet run -c Release --project benchmarks -- frame [SCENE]      (needs a screen: xvfb-run does)
// "pictures" for their loading, "start FILE..." for how soon programs show something, beside an empty window;
// "saves" for what saving takes from a frame, "level" for how much faster than real time whole levels run,
// "league" for a season of the league visit by visit, "hour [MINUTES]" for what it takes to play that long,
// "tour [ROUNDS] [--headless]" for what memory the restaurants leave behind
if (args is ["frame", ..])
    BusyFrame.Run(args.ElementAtOrDefault(1));
else if (args is ["pictures"])
    PictureStart.Run();
else if (args is ["window"])
    EmptyWindow.Run();
else if (args is ["level"])
    LevelSpeed.Run();
else if (args is ["league"])
    LeagueSeason.Run();
else if (args is ["saves"])
    SaveCost.Run();
else if (args is ["hour", ..])
    LongPlay.Run(args.Length > 1 ? int.Parse(args[1]) : 60, [.. args.Skip(2)]);
else if (args is ["tour", ..])
    Tour.Run(args.Length > 1 ? int.Parse(args[1]) : 2, [.. args.Skip(2)]);
else if (args is ["start", .. var games])
    ProgramStart.Run(games);
else
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
