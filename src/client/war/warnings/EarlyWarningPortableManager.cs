using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Asks the utility server for the warnings while the player is away from home. It tells no details: they are those that the game server has
/// told last.
/// </summary>
public sealed class EarlyWarningPortableManager : ComponentSingleton<EarlyWarningPortableManager>
{
    /// <summary>In real seconds.</summary>
    private const float UPDATE_INTERVAL = 3;

    private readonly Lifetime _timer = new();

    /// <summary>The whole list, at the first answer and whenever it has changed.</summary>
    public Signal<IReadOnlyList<EarlyWarningReport>> OnUpdated { get; } = new();

    public void StartEarlyWariningUpdater()
    {
        DisposeUpdater();
        _timer.Run(Poll);
    }

    public void DisposeUpdater() => _timer.Clear();

    public void OnUC_EARLYWARNING(UC_EARLYWARNING message)
    {
        if (!message.isUpdate)
            return;
        var summaries = MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.Values;
        var known = EarlyWarningListCreator.GetEarlyWarningList(summaries).ToDictionary(static one => one.Key);
        OnUpdated.Raise([.. message.earlyWarnings.Select(record => WithDetails(ToReport(record), known))]);
    }

    public override void OnWillExit()
    {
        base.OnWillExit();
        DisposeUpdater();
    }

    // The first request that goes out asks for the list even if it has not changed.
    private static async Task Poll(CancellationToken token)
    {
        var hasAsked = false;
        while (true)
        {
            hasAsked |= NetworkManager.Instance.SendToServer(new CU_EARLYWARNING { forceUpdate = !hasAsked }, ignoreTimeoutMsg: true);
            await Wait.RealSeconds(UPDATE_INTERVAL, token);
        }
    }

    // In an adventure the game server still tells of those who come, and with what.
    private static EarlyWarningReport WithDetails(EarlyWarningReport report, Dictionary<string, EarlyWarningReport> known) =>
        known.GetValueOrDefault(report.Key)?.ActionOwnerData.DetailData is { } details
            ? report with
            {
                ActionOwnerData = report.ActionOwnerData with { DetailData = details },
            }
            : report;

    // The server calls "target" the party that is coming.
    private static EarlyWarningReport ToReport(NetworkMessage.EarlyWarningData record) =>
        new(
            ToCategory(record.type),
            new(record.targetObjectId, record.targetFieldObjectType, record.targetAllianceInitial ?? "", record.targetName),
            new(record.objectId, record.fieldObjectType, record.templateId)
        );

    private static EEarlyWarningCategory ToCategory(EEarlyWarningType type) =>
        type switch
        {
            EEarlyWarningType.EnemyAttack => EEarlyWarningCategory.Attack,
            EEarlyWarningType.EnemyRally => EEarlyWarningCategory.RallyAttack,
            EEarlyWarningType.EnemyRecon => EEarlyWarningCategory.Scout,
            _ => EEarlyWarningCategory.Support,
        };
}
