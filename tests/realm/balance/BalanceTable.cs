/*
 * Plays the simulation once through Step.PlayAll and writes its steps as two Markdown tables. The
 * first has one row for each step, the second one row for each step and good. Both go through the
 * local functions Write and Rule, and the cells of a row must keep the order of the headings above
 * them.
 */
using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>Prints the whole curve of prices, waits and rewards, from the first minute to the last age, as `KeenPlayer` meets it.</summary>
internal static class BalanceTable
{
    public static void Print(DataTables tables, TextWriter to)
    {
        var steps = Step.PlayAll(tables);
        to.WriteLine("What lay before each level of the temple, and what the next one takes.");
        Write(
            "temple",
            "age",
            "after",
            "at play",
            "waits to build",
            "to research",
            "to train",
            "allies' help",
            "hourglasses",
            "gems",
            "gifts skip",
            "builder without goods",
            "soldiers",
            "may march",
            "stages won",
            "the next takes"
        );
        // Must equal the number of headings above, or the table breaks.
        Rule(16);
        foreach (var step in steps)
            Write(
                $"{step.Temple}",
                $"{AgeOf(step.Temple)}",
                Words.Time(step.Age.TotalSeconds),
                Words.Time(step.Of("played", "time")),
                Words.Time(step.Of("waits", "Build")),
                Words.Time(step.Of("waits", "Research")),
                Words.Time(step.Of("waits", "Training")),
                Words.Time(step.Helped),
                Words.Time(step.Hourglasses),
                Words.Number(step.Gems),
                $"{100 * step.GiftsShare:0}%",
                Words.Time(step.Of("short", "time")),
                Words.Number(step.Soldiers),
                Words.Number(step.MostMarching),
                $"{step.StagesWon}",
                Words.Time(NextTemple(step)?.BuildTime ?? 0)
            );

        to.WriteLine();
        to.WriteLine("Where the goods came from, and what the next temple costs.");
        Write(["temple", "good", "spent", "came in", "left", "lacked", .. Step.Ways, "the next costs"]);
        // Seven headings are fixed, six before the ways and one after them.
        Rule(7 + Step.Ways.Length);
        foreach (var step in steps)
        foreach (var good in Step.Goods)
            Write([
                $"{step.Temple}",
                good,
                Words.Number(step.Spent(good)),
                Words.Number(step.CameIn(good)),
                Words.Number(step.Left[good]),
                Words.Time(step.Of("short", good)),
                .. Step.Ways.Select(way => Words.Number(step.Of(way, good))),
                Words.Number(NextTemple(step)?.BuildCostList.FirstOrDefault(one => one.StuffId == good)?.StuffAmount ?? 0),
            ]);

        void Write(params string[] cells) => to.WriteLine($"| {string.Join(" | ", cells)} |");
        // The colon aligns a column to the right; Rule(2) gives "|--:|--:|".
        void Rule(int columns) => to.WriteLine($"|{string.Concat(Enumerable.Repeat("--:|", columns))}");

        // Rows without an age continue the one before. If only rows 1 and 4 named an age, temple 3
        // would get that of row 1. This needs rows in rising order of level, and throws if no row
        // fits.
        EAge? AgeOf(int temple) => tables.BuildingTemple.DataList.Last(row => row.Level <= temple && row.Age is not null).Age;
        // Null after the last level, which the callers print as 0.
        DataCenter.BuildingLevel.DataNode? NextTemple(Step step) => tables.BuildingLevel.GetDataNode(EBuildingType.Temple, step.Temple + 1);
    }
}
