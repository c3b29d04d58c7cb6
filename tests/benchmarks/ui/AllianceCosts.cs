using System.Diagnostics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>200 members, 500 alliances and 100 requests for help, in the whole game without a window. Run with `alliance`.</summary>
internal static class AllianceCosts
{
    private const int Rounds = 20,
        ScrolledFrames = 200;

    // How long the last frame waited for the realm, which a player's frame never does.
    private static TimeSpan _waited;

    private static AllianceManager Alliance => AllianceManager.Instance;
    private static SceneObject Top => UIManager.Instance.GetLastOpenedPopup()!.Owner;

    public static int Run()
    {
        var data = Directory.CreateTempSubdirectory("alliance").FullName;
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = data,
            }
        );
        var meter = new TrafficMeter();
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                var started = Stopwatch.GetTimestamp();
                meter.WaitForQuiet();
                _waited = Stopwatch.GetElapsedTime(started);
            }
        );
        NetworkRun.Current.Meter = meter;
        using var realm = new RealmHost(
            new RealmOptions
            {
                Grown = true,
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

        for (var n = Alliance.Info.MemberList.Count; n < 200; n++)
            Alliance.Info.AddMember(
                new AllianceMemberData
                {
                    characterId = 5000 + n,
                    name = $"Member{n}",
                    rank = EAllianceMemberRank.Rank4,
                    godPower = n * 1000,
                }
            );
        Measure(runtime, "the home with 200 members", OpenMembers);
        Scroll(runtime);

        var listing = new SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST { datas = [], applicantAllianceIds = [] };
        for (var n = 0; n < 500; n++)
            listing.datas.Add(
                new()
                {
                    allianceId = Alliance.Info.Id,
                    allianceInitial = $"A{n}",
                    allianceName = $"Alliance {n}",
                    symbol = new(),
                    godPower = n,
                    maxMemberCount = 30,
                }
            );
        Measure(runtime, "the list of 500 alliances", () => OpenList(listing));
        Scroll(runtime);

        var nextId = 0;
        Measure(
            runtime,
            "a frame with 100 requests for help",
            () =>
            {
                for (var n = 0; n < 100; n++)
                    Alliance.SupportSystem.AddSupportRegister(new SC_ALLIANCE_SUPPORT_ADD { supportRegisterId = ++nextId });
            }
        );
        Directory.Delete(data, recursive: true);
        return 0;
    }

    private static void OpenMembers() =>
        UIManager.Instance.OpenPopupAsync<UIAllianceMainPopup>(
            "UIAllianceMainPopup",
            popup => popup.OpenedCompleteEvent.Subscribe(popup.Life, _ => popup.OnTabAliianceList())
        );

    private static void OpenList(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST listing) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceListPopup>("UIAllianceListPopup", popup => popup.SetData(listing));

    // The slowest frame of the half second that follows.
    private static void Measure(Runtime runtime, string what, Action act)
    {
        List<double> times = [];
        while (times.Count <= Rounds)
        {
            UIManager.Instance.CloseAll<UIPopupBase>();
            runtime.Run(0.5, 0.1);
            var started = Stopwatch.GetTimestamp();
            act();
            var slowest = 0.0;
            for (var frame = 0; frame < 30; frame++)
            {
                runtime.Step();
                slowest = Math.Max(slowest, (Stopwatch.GetElapsedTime(started) - _waited).TotalMilliseconds);
                started = Stopwatch.GetTimestamp();
            }
            times.Add(slowest);
        }
        var first = times[0];
        times.Sort();
        Console.WriteLine($"| {what} | {first:F1} ms at first, {times[Rounds / 2]:F1} ms later |");
    }

    private static void Scroll(Runtime runtime)
    {
        var list = Top.FindBelow<UIScrollListView>()!;
        Frames(frame => list.StartAt(frame % list.Count));
        Console.WriteLine($"| a frame at rest | {Frames(static _ => { })} bytes |");
        Console.WriteLine($"| a frame of scrolling by a row | {Frames(frame => list.StartAt(frame % list.Count))} bytes |");

        long Frames(Action<int> move)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < ScrolledFrames; frame++)
            {
                move(frame);
                runtime.Step();
            }
            return (GC.GetAllocatedBytesForCurrentThread() - before) / ScrolledFrames;
        }
    }
}
