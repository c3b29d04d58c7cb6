/*
 * Compares a frame of the map with and without open lists of rallies and warnings. Start feeds
 * both managers, opens the two popups and steps until they have settled, and A_frame then times
 * one step. The cost of the lists is the difference between the two values of IsAtWar, not either
 * figure alone.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;
using NetworkMessage;
using Tests.Benchmarks;

namespace Verdanth.Benchmarks;

/// <summary>100 warnings and 50 rallies count down in their open lists. Aim: they add less than 0.5 ms to a frame.</summary>
[MemoryDiagnoser]
public class WarBenchmarks
{
    private static readonly Vector2 Here = new(4000, 4000);

    private Runtime _runtime = null!;

    /// <summary>
    /// The run with false is the yardstick: the same map and steps, but no lists.
    /// </summary>
    [Params(false, true)]
    public bool IsAtWar { get; set; }

    [GlobalSetup]
    public void Start()
    {
        _runtime = MapStart.LookAt(Here, 900);
        if (IsAtWar)
        {
            // The managers get their data before the popups open, so the lists have entries from
            // the start.
            RallyManager.Instance.OnSC_RALLY_INFO_LIST(new SC_RALLY_INFO_LIST { rallyInfos = [.. Enumerable.Range(1, 50).Select(Rally)] });
            EarlyWarningManager.Instance.UpdateEarlyWarningList([.. Enumerable.Range(1, 100).Select(Warning)]);
            UIManager.Instance.OpenPopupAsync("UIRallyPopup");
            UIManager.Instance.OpenPopupAsync("UIEarlyWarningPopup");
        }
        // The calls that open the popups are not awaited, so these frames give them time to finish
        // outside the measurement.
        for (var frame = 0; frame < 300; frame++)
            A_frame();
        // Shows in the log whether a popup is really open; the name stays blank if none is.
        Console.WriteLine($"// on top: {UIManager.Instance.GetLastOpenedPopup()?.PopupNode?.Id}");
    }

    [GlobalCleanup]
    public void Stop() => _runtime.Dispose();

    [Benchmark]
    public void A_frame() => _runtime.Step();

    /// <summary>
    /// A day of 86,400 seconds from now keeps the countdown running for the whole benchmark.
    /// </summary>
    private static RallyInfo Rally(int id) =>
        new()
        {
            rallyObjectId = id,
            leaderSummaryData = new CitySummaryData
            {
                objectId = 100 + id,
                position = Here,
                characterName = "Rurik",
                characterImage = 1,
                allianceInitial = "",
            },
            targetSummaryData = new MonsterNestSummaryData
            {
                objectId = 200 + id,
                position = Here,
                templateId = 1,
                levelTemplateId = 1,
            },
            maxSoldierAmount = 200_000,
            startTime = TimeUtil.Now,
            readyTimeSec = 86_400,
            memberData = new StationData { stayTroops = [], followTroops = [] },
        };

    /// <summary>
    /// Ids 1 to 100 modulo 4 give 25 warnings of each category value from 0 to 3.
    /// </summary>
    private static EarlyWarningReport Warning(int id) =>
        new(
            (EEarlyWarningCategory)(id % 4),
            new(
                id,
                EFieldObjectType.UserTroop,
                "",
                "Rurik",
                new([(1, 10)], [new SoldierData { templateId = 11, amount = 1000 }], 0.01f, [Vector2.Zero, Here], TimeUtil.Now)
            ),
            new(1000, EFieldObjectType.City, 0)
        );
}
