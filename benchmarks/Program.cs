using BenchmarkDotNet.Running;
using Benchmarks.Drawing;

// dotnet run -c Release --project benchmarks -- --filter '*' --job short
// dotnet run -c Release --project benchmarks -- frame       (needs a screen: xvfb-run does)
if (args is ["frame", ..]) BusyFrame.Run();
else BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
