using BenchmarkDotNet.Running;

// dotnet run -c Release --project bench/Ostrel.Rules.Bench -- --filter '*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
