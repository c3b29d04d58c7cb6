using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>When an enemy that was coming is gone, the player hears how that ended: from the report of the fight, or that there was none.</summary>
public sealed class LastWords : VanillaSingleton<LastWords>
{
    // How long an enemy's end waits for the report of the fight, which may take a while on a slow line. A shield lets nobody fight.
    private const float SecondsToReport = 20;
    private const float SecondsToShield = 3;

    // Older reports come with every login.
    private static readonly TimeSpan NewsTime = TimeSpan.FromMinutes(1);

    // A fight this near to a place was about it.
    private const float AtPlace = 1;

    // By the enemy's object id: fights whose warning still stands, with their ends, and warnings that are over without a report.
    private readonly Dictionary<long, (LocalSummaryLogSchema Fight, DateTime Ended)> _reports = [];
    private readonly Dictionary<long, EarlyWarningData> _gone = [];

    public override void Start() => EarlyWarningManager.Instance.OnEnded.Listen(Disposables, OnWarningEnded);

    public void TakeReport(GlobalLogSchema report)
    {
        if (TimeUtil.Now - report.endTime > NewsTime)
            return;
        foreach (var log in report.localSummaryLogs)
            if (RaidManager.IsRaidOnMe(log))
                TellOfRaid(log, report.endTime);
            else if (log.me.result == EBattleResult.Lose && !MyCharacterContextManager.Instance.IsMyCharacter(log.me.name))
                // The city has lost a guest, and fights on.
                continue;
            else if (_gone.TryGetValue(log.enemyObjectId, out var warning) && IsAbout(warning.TargetOwnerData, log))
            {
                _gone.Remove(log.enemyObjectId);
                Tell(warning, log.me.result);
            }
            else
                _reports[log.enemyObjectId] = (log, report.endTime);
    }

    private void OnWarningEnded(EarlyWarningData warning)
    {
        if (warning.Category == EEarlyWarningCategory.Scout)
            RaidManager.Instance.TakeScout(warning);
        // Of raids by monsters the burning city tells.
        if (
            warning.Category is not (EEarlyWarningCategory.Attack or EEarlyWarningCategory.RallyAttack)
            || warning.ActionOwnerData.FieldObjectType == EFieldObjectType.NPC
        )
            return;
        var enemy = warning.ActionOwnerData.Id;
        foreach (var (id, old) in _reports)
            if (TimeUtil.Now - old.Ended > NewsTime)
                _reports.Remove(id);
        if (_reports.Remove(enemy, out var report) && IsAbout(warning.TargetOwnerData, report.Fight))
        {
            if (!RaidManager.IsRaidOnMe(report.Fight))
                Tell(warning, report.Fight.me.result);
            return;
        }
        _gone[enemy] = warning;
        Util.DelayedCall(
                () =>
                {
                    if (_gone.Remove(enemy))
                        TellOfPeace(warning);
                },
                BuffManager.Instance.HasPeaceShield ? SecondsToShield : SecondsToReport
            )
            .EndWith(Disposables);
    }

    // A burning city waits for no warning to end.
    private void TellOfRaid(LocalSummaryLogSchema raid, DateTime ended)
    {
        if (!_gone.Remove(raid.enemyObjectId))
            _reports[raid.enemyObjectId] = (raid, ended);
        var loss = RaidManager.DescribeLoss(raid);
        UIToastManager.Instance.ShowToastFormat(loss == "" ? "CityRaided_Held" : "CityRaided", Markup.Literal(raid.opponent.name), loss);
    }

    // Another troop may have met the enemy on his way.
    private static bool IsAbout(EarlyWarningReport.TargetOwner target, LocalSummaryLogSchema fight) =>
        FieldObjectContextManager.Instance.GetTroop(target.Id) is FieldObjectUserTroop troop
            ? troop.PrimaryCommanderId == fight.me.mainCommanderTID
            : target.CameraFocusable is not { } place
                || Vector2.Distance(place.GetWorldPosition(), new Vector2(fight.position.X, fight.position.Y)) < AtPlace;

    private static void Tell(EarlyWarningData warning, EBattleResult result) =>
        UIToastManager.Instance.ShowToastFormat(
            GetToast(result),
            Markup.Literal(warning.ActionOwnerData.Name),
            NameDefender(warning.TargetOwnerData)
        );

    // Of several troops each is known by its leader.
    private static string? NameDefender(EarlyWarningReport.TargetOwner target) =>
        FieldObjectContextManager.Instance.GetTroop(target.Id) is FieldObjectUserTroop troop
            ? troop.GetPrimaryCommanderData()?.Name
            : target.GetName() ?? StringTable.GetUIString("MyTroop");

    // From a troop that has gone on the enemy turns away too, and nobody minds.
    private static void TellOfPeace(EarlyWarningData warning)
    {
        if (warning.TargetOwnerData.FieldObjectType == EFieldObjectType.City)
            UIToastManager.Instance.ShowToastFormat(
                BuffManager.Instance.HasPeaceShield ? "AttackEnded_Shield" : "AttackEnded_None",
                Markup.Literal(warning.ActionOwnerData.Name)
            );
    }

    private static string GetToast(EBattleResult result) =>
        result switch
        {
            EBattleResult.Win => "AttackEnded_Win",
            EBattleResult.Lose => "AttackEnded_Lose",
            _ => "AttackEnded_Draw",
        };
}
