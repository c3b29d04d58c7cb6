using Tests.Benchmarks;

// Whole frames need a window and one process; everything else is measured piece by piece.
if (args is ["frames"]) return FrameCosts.Run();
if (args is ["start", .. var restarts]) return StartCosts.Run(restarts is [var count] ? int.Parse(count) : 50);
BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(System.Reflection.Assembly.GetExecutingAssembly()).Run(args);
return 0;
