using Tests.Benchmarks;

// Whole frames need a window and one process; everything else is measured piece by piece.
if (args is ["frames"]) return FrameCosts.Run();
BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(System.Reflection.Assembly.GetExecutingAssembly()).Run(args);
return 0;
