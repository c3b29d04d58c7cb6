/*
 * Measures how fast the bag opens and how much its scrolling allocates, with 500 stacks handed to
 * the inventory as if the server had sent them. `Measure` fills the bag first, times one opening
 * apart from the 20 later ones, and then scrolls the grid of the popup that the last opening left
 * open. `Open` begins by closing the popups, so each opening starts from the same state.
 */
using System.Diagnostics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Opens the bag with 500 stacks in one tab, and scrolls through it, in the whole game without a window. Run with `bag`.</summary>
internal static class BagCosts
{
    private const int Stacks = 500;
    private const int Openings = 20;
    private const int ScrolledFrames = 200;

    public static int Run() => WholeGame.Play(Measure, isGrown: false);

    private static void Measure(Runtime runtime)
    {
        Fill();

        Console.WriteLine($"| the bag opens for the first time | {Open(runtime):F1} ms |");
        List<double> later = [];
        while (later.Count < Openings)
            later.Add(Open(runtime));
        later.Sort();
        Console.WriteLine($"| and later | {later[Openings / 2]:F1} ms |");
        var grid = UIManager.Instance.GetLastOpenedPopup()!.Owner.FindBelow<UIGridListView>()!;
        // Scrolls once without printing, so that first-time allocations stay out of the two
        // figures that follow.
        Scroll(runtime, grid, moves: true);
        Console.WriteLine($"| a frame at rest | {Scroll(runtime, grid, moves: false)} bytes |");
        Console.WriteLine($"| a frame of scrolling by a row | {Scroll(runtime, grid, moves: true)} bytes |");
    }

    private static void Fill()
    {
        // Only rows of one category are taken, which puts the stacks into one tab. There may be
        // fewer rows than stacks: the template then repeats, while the object id, 1 to 500, keeps
        // the stacks apart.
        var rows = DataContext.Tables.ItemNormal.DataList.ToList().FindAll(row => row.InventoryCategory == EItemInventoryCategory.Resource);
        var message = new SC_INIT_ITEM_DATA { items = [] };
        for (var n = 1; n <= Stacks; n++)
            message.items.Add(
                new ItemData
                {
                    itemObjectId = new ObjectIdType(n),
                    templateId = rows[n % rows.Count].TemplateId,
                    amount = n,
                }
            );
        InventoryManager.Instance.OnSC_INIT_ITEM_DATA(message);
    }

    // Milliseconds until the frame in which it is there has ended.
    private static double Open(Runtime runtime)
    {
        UIManager.Instance.CloseAll();
        // Lets the closing play out before the clock starts, so it isn't counted as part of the
        // opening.
        runtime.Run(0.5, 0.1);
        var started = Stopwatch.GetTimestamp();
        UIManager.Instance.OpenPopupAsync("UIInventory");
        // The popup alone is not enough: it counts as filled only when an item is selected. The
        // step after this is timed too.
        runtime.RunUntil(() => UIManager.Instance.GetLastOpenedPopup() is UIInventoryPopup { SelectedItem: not null }, 5);
        runtime.Step();
        return Stopwatch.GetElapsedTime(started).TotalMilliseconds;
    }

    /// <summary>
    /// Gives the mean of 200 frames, rounded down to whole bytes. With `moves` false the same
    /// frames run without a scroll, which gives the figure to compare with.
    /// </summary>
    private static long Scroll(Runtime runtime, UIGridListView grid, bool moves)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < ScrolledFrames; frame++)
        {
            if (moves)
                grid.StartAt(frame % grid.Count);
            runtime.Step();
        }
        return (GC.GetAllocatedBytesForCurrentThread() - before) / ScrolledFrames;
    }
}
