using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Tells the player how an attack has ended, once its warning is gone: with the result of the fight, or that there was no fight.
/// </summary>
public sealed class LastWords : VanillaSingleton<LastWords>
{
    // Seconds that an ended warning waits for the report of the fight, which may be late on a slow connection. Without a report by then,
    // there was no fight.
    private const float MaxReportDelay = 20;

    // Seconds that an ended warning about the city waits for the report while a peace shield protects the city, which cannot be attacked
    // then.
    private const float MaxReportDelayWithShield = 3;

    // Reports of fights that ended longer ago are ignored: every login brings them again.
    private static readonly TimeSpan MaxReportAge = TimeSpan.FromMinutes(1);

    // If a fight was nearer than this to the attacked object, in map units, it was about that object.
    private const float SamePlaceDistance = 1;

    // Fights whose report came before the warning ended, with the time of their end, by the enemy's object id.
    private readonly Dictionary<long, (LocalSummaryLogSchema Fight, DateTime Ended)> _reports = [];

    // Warnings that have ended before the report of the fight came, by the enemy's object id.
    private readonly Dictionary<long, EarlyWarningData> _gone = [];

    public override void Start() => EarlyWarningManager.Instance.OnEnded.Listen(Disposables, OnWarningEnded);

    public void TakeReport(GlobalLogSchema report)
    {
        if (TimeUtil.Now - report.endTime > MaxReportAge)
            return;
        foreach (var log in report.localSummaryLogs)
            if (RaidManager.IsRaidOnMe(log))
                TellOfRaid(log, report.endTime);
            else if (log.me.result == EBattleResult.Lose && !MyCharacterContextManager.Instance.IsMyCharacter(log.me.name))
                // An ally's troop in the city has lost, but the city still fights.
                continue;
            else if (_gone.TryGetValue(log.enemyObjectId, out var warning) && IsAbout(warning.TargetOwnerData, log))
            {
                _gone.Remove(log.enemyObjectId);
                Tell(warning, log.me);
            }
            else
                _reports[log.enemyObjectId] = (log, report.endTime);
    }

    private void OnWarningEnded(EarlyWarningData warning)
    {
        if (warning.Category == EEarlyWarningCategory.Scout)
            RaidManager.Instance.TakeScout(warning);
        // Raids by monsters are left out: the burning city shows them.
        if (
            warning.Category is not (EEarlyWarningCategory.Attack or EEarlyWarningCategory.RallyAttack)
            || warning.ActionOwnerData.FieldObjectType == EFieldObjectType.NPC
        )
            return;
        var enemy = warning.ActionOwnerData.Id;
        foreach (var (id, old) in _reports)
            if (TimeUtil.Now - old.Ended > MaxReportAge)
                _reports.Remove(id);
        if (_reports.Remove(enemy, out var report) && IsAbout(warning.TargetOwnerData, report.Fight))
        {
            if (!RaidManager.IsRaidOnMe(report.Fight))
                Tell(warning, report.Fight.me);
            return;
        }
        _gone[enemy] = warning;
        var isShielded = warning.TargetOwnerData.FieldObjectType == EFieldObjectType.City && BuffManager.Instance.HasPeaceShield;
        Util.DelayedCall(
                () =>
                {
                    if (_gone.Remove(enemy))
                        TellOfPeace(warning);
                },
                isShielded ? MaxReportDelayWithShield : MaxReportDelay
            )
            .EndWith(Disposables);
    }

    // Tells of a lost fight in the player's city at once, even if the warning has not ended yet.
    private void TellOfRaid(LocalSummaryLogSchema raid, DateTime ended)
    {
        if (!_gone.Remove(raid.enemyObjectId))
            _reports[raid.enemyObjectId] = (raid, ended);
        var loss = RaidManager.DescribeLoss(raid);
        UIToastManager.Instance.ShowToastFormat(loss == "" ? "CityRaided_Held" : "CityRaided", Markup.Literal(raid.opponent.name), loss);
    }

    // Whether the fight was about the object that the warning named. The enemy may have fought another troop on the way.
    private static bool IsAbout(EarlyWarningReport.TargetOwner target, LocalSummaryLogSchema fight) =>
        FieldObjectContextManager.Instance.GetTroop(target.Id) is FieldObjectUserTroop troop
            ? troop.PrimaryCommanderId == fight.me.mainCommanderTID
            : target.CameraFocusable is not { } place
                || Vector2.Distance(place.GetWorldPosition(), new Vector2(fight.position.X, fight.position.Y)) < SamePlaceDistance;

    private static void Tell(EarlyWarningData warning, LocalSummaryMemberSchema me) =>
        UIToastManager.Instance.ShowToastFormat(
            GetToast(me.result),
            Markup.Literal(warning.ActionOwnerData.Name),
            NameDefender(warning.TargetOwnerData, me)
        );

    // Returns the name of the attacked object. A troop is called by its commander, since the player may have several. So is one that was
    // beaten in a stronghold, since others still defend that.
    private static string? NameDefender(EarlyWarningReport.TargetOwner target, LocalSummaryMemberSchema me)
    {
        var place = target.FieldObjectType;
        var isStronghold = place == EFieldObjectType.AllianceBuilding || OccupiedBuildingExtentions.IsOccupiedBuildingType(place);
        var isTroop = FieldObjectContextManager.Instance.GetTroop(target.Id) is FieldObjectUserTroop;
        return isTroop || isStronghold && me.result == EBattleResult.Lose
            ? CommanderManager.Instance.GetCommander(me.mainCommanderTID)?.Name
            : target.GetName() ?? StringTable.GetUIString("MyTroop");
    }

    // Tells that the city was not attacked after all. For troops nothing is told: the enemy also turns back when the troop has merely left.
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
