using DataCenter;
using Tests.Balance;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>The tables of prices, waits and rewards, as docs/content.md explains them. Run with `balance`.</summary>
internal static class BalanceCurve
{
    public static int Run()
    {
        var tables = DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        BalanceTable.Print(tables, Console.Out);
        Console.WriteLine();
        StoryTable.Print(tables, Console.Out);
        return 0;
    }
}
