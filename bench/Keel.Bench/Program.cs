using BenchmarkDotNet.Running;

// dotnet run -c Release --project bench/Keel.Bench -- --filter '*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
