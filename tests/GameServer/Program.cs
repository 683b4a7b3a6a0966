using System.Linq;
using GameServer;

// dotnet run --project tests/GameServer -- [PORT] [FOLDER]
var port = args.Length > 0 ? int.Parse(args[0]) : 8090;
await using var server = await GameServerHost.StartAsync(port, args.ElementAtOrDefault(1));
Console.WriteLine($"The game's server is at {server.Address}. Ctrl+C ends it.");
await server.RunAsync();
