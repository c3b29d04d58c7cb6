using System.Diagnostics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Opens the bag with 500 stacks in one tab, and scrolls through it, in the whole game without a window. Run with `bag`.</summary>
internal static class BagCosts
{
    private const int Stacks = 500,
        Openings = 20,
        ScrolledFrames = 200;

    public static int Run()
    {
        var data = Directory.CreateTempSubdirectory("bag").FullName;
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = data,
            }
        );
        var meter = new TrafficMeter();
        runtime.At(FrameStep.Poll, meter.WaitForQuiet);
        NetworkRun.Current.Meter = meter;
        using var realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = meter,
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{realm.ConfigPort}";
        runtime.RunUntil(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        runtime.Run(3, 1 / 60.0);
        Fill();

        Console.WriteLine($"| the bag opens for the first time | {Open(runtime):F1} ms |");
        List<double> later = [];
        while (later.Count < Openings)
            later.Add(Open(runtime));
        later.Sort();
        Console.WriteLine($"| and later | {later[Openings / 2]:F1} ms |");
        var grid = UIManager.Instance.GetLastOpenedPopup()!.Owner.FindBelow<UIGridListView>()!;
        Scroll(runtime, grid, moves: true);
        Console.WriteLine($"| a frame at rest | {Scroll(runtime, grid, moves: false)} bytes |");
        Console.WriteLine($"| a frame of scrolling by a row | {Scroll(runtime, grid, moves: true)} bytes |");
        Directory.Delete(data, recursive: true);
        return 0;
    }

    private static void Fill()
    {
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
        runtime.Run(0.5, 0.1);
        var started = Stopwatch.GetTimestamp();
        UIManager.Instance.OpenPopupAsync("UIInventory");
        runtime.RunUntil(() => UIManager.Instance.GetLastOpenedPopup() is UIInventoryPopup { SelectedItem: not null }, 5);
        runtime.Step();
        return Stopwatch.GetElapsedTime(started).TotalMilliseconds;
    }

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
