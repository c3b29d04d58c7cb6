/*
 * Measures the alliance's windows with far more data than a usual game has, in a game that
 * `WholeGame` starts. `MeasureAll` fills the member list, opens the home and scrolls it, then does
 * the same with a list of alliances, and last adds requests for help. The order matters, because
 * `Scroll` works on whichever popup was opened last. Times come from `WholeGame.Measure`, and the
 * bytes of scrolling from `Scroll` itself.
 */
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>200 members, 500 alliances and 100 requests for help, in the whole game without a window. Run with `alliance`.</summary>
internal static class AllianceCosts
{
    private const int ScrolledFrames = 200;

    private static AllianceManager Alliance => AllianceManager.Instance;
    private static SceneObject Top => UIManager.Instance.GetLastOpenedPopup()!.Owner;

    public static int Run() => WholeGame.Play(MeasureAll);

    private static void MeasureAll(Runtime runtime)
    {
        // Counts on from the members already there, so the list is filled up to 200 instead of
        // growing by 200: with 30 members, `n` runs from 30 to 199.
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
        WholeGame.Measure(runtime, "the home with 200 members", OpenMembers);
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
        WholeGame.Measure(runtime, "the list of 500 alliances", () => OpenList(listing));
        Scroll(runtime);

        // Kept outside the action so that ids go on rising if it runs more than once: 1 to 100 the
        // first time, 101 to 200 the next. Ids that began anew would repeat those of requests
        // already added.
        var nextId = 0;
        WholeGame.Measure(
            runtime,
            "a frame with 100 requests for help",
            () =>
            {
                for (var n = 0; n < 100; n++)
                    Alliance.SupportSystem.AddSupportRegister(new SC_ALLIANCE_SUPPORT_ADD { supportRegisterId = ++nextId });
            }
        );
    }

    /// <summary>
    /// The member tab is turned to only once the popup reports that it has opened; the subscription
    /// is tied to the popup's `Life`.
    /// </summary>
    private static void OpenMembers() =>
        UIManager.Instance.OpenPopupAsync<UIAllianceMainPopup>(
            "UIAllianceMainPopup",
            popup => popup.OpenedCompleteEvent.Subscribe(popup.Life, _ => popup.OnTabAliianceList())
        );

    private static void OpenList(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST listing) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceListPopup>("UIAllianceListPopup", popup => popup.SetData(listing));

    private static void Scroll(Runtime runtime)
    {
        var list = Top.FindBelow<UIScrollListView>()!;
        // This first pass drops its result: it lets the list go through its rows once, so that
        // what is allocated on first use doesn't count in the two passes printed below. The
        // remainder keeps the row within the list; with a `Count` of 150, frame 151 starts at row
        // 1.
        Frames(frame => list.StartAt(frame % list.Count));
        Console.WriteLine($"| a frame at rest | {Frames(static _ => { })} bytes |");
        Console.WriteLine($"| a frame of scrolling by a row | {Frames(frame => list.StartAt(frame % list.Count))} bytes |");

        // The middle one: in some frames messages come.
        long Frames(Action<int> move)
        {
            var bytes = new long[ScrolledFrames];
            for (var frame = 0; frame < ScrolledFrames; frame++)
            {
                // Counts the bytes of this thread only, so work that a frame hands to other
                // threads is not in the figure.
                var before = GC.GetAllocatedBytesForCurrentThread();
                move(frame);
                runtime.Step();
                bytes[frame] = GC.GetAllocatedBytesForCurrentThread() - before;
            }
            Array.Sort(bytes);
            return bytes[ScrolledFrames / 2];
        }
    }
}
