using BenchmarkDotNet.Running;

// dotnet run -c Release --project bench/Keel.Desktop.Bench -- --filter '*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
