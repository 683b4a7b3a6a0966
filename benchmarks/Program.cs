using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks -- --filter '*' --job short
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
