using Tests.Benchmarks;

// Whole frames need a window and one process; everything else is measured piece by piece.
if (args is ["frames"]) return FrameCosts.Run();
BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(FrameCosts).Assembly).Run(args);
return 0;
