namespace Verdanth;

/// <summary>
/// Asks the utility server for the warnings during adventures and visits. That server tells no details of the approaching troops, so these
/// come from the last summaries of the game server.
/// </summary>
public sealed class EarlyWarningPortableManager : ComponentSingleton<EarlyWarningPortableManager>
{
    // Real seconds between two requests.
    private const float UPDATE_INTERVAL = 3;

    private readonly Lifetime _timer = new();

    /// <summary>Raised with the whole list of warnings: at the first answer, and whenever the list has changed.</summary>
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

    // Asks the server again and again. The first request asks for the list even if it has not changed.
    private static async Task Poll(CancellationToken token)
    {
        var hasAsked = false;
        while (true)
        {
            hasAsked |= NetworkManager.Instance.SendToServer(new CU_EARLYWARNING { forceUpdate = !hasAsked }, ignoreTimeoutMsg: true);
            await Wait.RealSeconds(UPDATE_INTERVAL, token);
        }
    }

    // Adds the details of the approaching troop, if the game server has told them.
    private static EarlyWarningReport WithDetails(EarlyWarningReport report, Dictionary<string, EarlyWarningReport> known) =>
        known.GetValueOrDefault(report.Key)?.ActionOwnerData.DetailData is { } details
            ? report with
            {
                ActionOwnerData = report.ActionOwnerData with { DetailData = details },
            }
            : report;

    // Converts the server's data. Its "target" is the troop that is coming, and not what that troop marches to.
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
