using System.Globalization;
using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>The whole curve of prices, waits and rewards, from the first minute to the last age, as `KeenPlayer` meets it.</summary>
internal static class BalanceTable
{
    public static void Print(DataTables tables, TextWriter to)
    {
        var player = new KeenPlayer(tables);
        var steps = Play(player, tables);
        to.WriteLine("| temple | reached after | of it at play | waits: building | research | training | help | hourglasses | gems | gifts skip | soldiers / may march | stages won |");
        to.WriteLine("|--:|--:|--:|--:|--:|--:|--:|--:|--:|--:|--:|--:|");
        foreach (var step in steps)
            to.WriteLine(
                $"| {step.Temple} | {Time(step.Age.TotalSeconds)} | {Time(step.Of("played", "time"))} | {Time(step.Of("waits", "Build"))} | {Time(step.Of("waits", "Research"))} | {Time(step.Of("waits", "Training"))} | {Time(step.Helped)} | {Time(step.Hourglasses)} | {step.Gems:0} | {100 * step.GiftsShare:0}% | {Number(step.Soldiers)} / {Number(step.MostMarching)} | {step.StagesWon} |"
            );
        to.WriteLine();
        to.WriteLine($"| temple | the next costs | good | spent | came in | left | builder stood still | {string.Join(" | ", Step.Ways)} |");
        to.WriteLine($"|--:|--:|---|{string.Concat(Enumerable.Repeat("--:|", 5 + Step.Ways.Length))}");
        foreach (var step in steps)
        foreach (var good in Step.Goods)
            to.WriteLine(
                $"| {step.Temple} | {Number(PriceOf(step.Temple + 1, good))} | {good} | {Number(step.Spent(good))} | {Number(step.CameIn(good))} | {Number(step.Left[good])} | {Time(step.Of("short", good))} | {string.Join(" | ", Step.Ways.Select(way => Number(step.Of(way, good))))} |"
            );

        double PriceOf(int temple, string good) =>
            tables
                .BuildingLevel.GetDataNode(EBuildingType.Temple, temple)
                ?.BuildCostList.Where(one => one.StuffId == good)
                .Sum(static one => one.StuffAmount)
            ?? 0;
    }

    public static List<Step> Play(KeenPlayer player, DataTables tables)
    {
        List<Step> steps = [];
        var before = player.Ledger.Copy();
        foreach (var row in tables.BuildingTemple.DataList.Skip(1))
        {
            player.RaiseTempleTo(row.Level);
            steps.Add(new Step(player, row.Level, before, tables));
            before = player.Ledger.Copy();
        }
        return steps;
    }

    private static string Time(double seconds) =>
        seconds switch
        {
            0 => "",
            < 5400 => Invariant($"{seconds / 60:0} min"),
            < 172800 => Invariant($"{seconds / 3600:0.0} h"),
            _ => Invariant($"{seconds / 86400:0.0} d"),
        };

    private static string Number(double amount) =>
        amount switch
        {
            0 => "",
            < 10_000 => Invariant($"{amount:0}"),
            < 1_000_000 => Invariant($"{amount / 1000:0}k"),
            _ => Invariant($"{amount / 1_000_000:0.0}M"),
        };

    private static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
