using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>When an enemy that was coming is gone, the player hears how that ended: from the report of the fight, or that there was none.</summary>
public sealed class LastWords : VanillaSingleton<LastWords>
{
    // The report comes a moment after the enemy has gone.
    private const float SecondsToReport = 3;

    // Older reports come with every login.
    private static readonly TimeSpan NewsTime = TimeSpan.FromMinutes(1);

    // By the enemy's object id.
    private readonly Dictionary<long, EBattleResult> _results = [];

    public override void Start() => EarlyWarningManager.Instance.OnEnded.Listen(Disposables, OnWarningEnded);

    public void TakeReport(GlobalLogSchema report)
    {
        if (TimeUtil.Now - report.endTime > NewsTime)
            return;
        foreach (var log in report.localSummaryLogs)
            _results[log.enemyObjectId] = log.me.result;
    }

    private void OnWarningEnded(EarlyWarningData warning)
    {
        if (warning.Category is EEarlyWarningCategory.Attack or EEarlyWarningCategory.RallyAttack)
            Util.DelayedCall(() => Tell(warning), SecondsToReport).EndWith(Disposables);
    }

    private void Tell(EarlyWarningData warning)
    {
        var name = Markup.Literal(warning.ActionOwnerData.Name);
        if (_results.Remove(warning.ActionOwnerData.Id, out var result))
            UIToastManager.Instance.ShowToastFormat(GetToast(result), name);
        // From a troop that has gone on the enemy turns away too, and nobody minds.
        else if (warning.TargetOwnerData.FieldObjectType == EFieldObjectType.City)
            UIToastManager.Instance.ShowToastFormat(BuffManager.Instance.HasPeaceShield ? "AttackEnded_Shield" : "AttackEnded_None", name);
    }

    private static string GetToast(EBattleResult result) =>
        result switch
        {
            EBattleResult.Win => "AttackEnded_Win",
            EBattleResult.Lose => "AttackEnded_Lose",
            _ => "AttackEnded_Draw",
        };
}
