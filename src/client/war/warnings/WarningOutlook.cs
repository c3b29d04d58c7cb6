using DataCenter;
using NetworkMessage;
using static Verdanth.DifficultyPowerHelper;

namespace Verdanth;

/// <summary>What an attack that is coming is likely to bring.</summary>
public enum EWarningOutlook
{
    /// <summary>The shield of peace keeps everybody out.</summary>
    Shielded,
    Safe,
    Close,
    Lost,
}

/// <summary>Measures those who come against those who wait for them.</summary>
public static class WarningOutlook
{
    /// <summary>Null for friends, for places that others defend too, and while nothing is known of the attackers.</summary>
    public static EWarningOutlook? Of(EarlyWarningData warning)
    {
        if (warning.Category == EEarlyWarningCategory.Support)
            return null;
        var target = warning.TargetOwnerData;
        if (target.FieldObjectType == EFieldObjectType.City && BuffManager.Instance.HasPeaceShield)
            return EWarningOutlook.Shielded;
        if (warning.Category == EEarlyWarningCategory.Scout || warning.ActionOwnerData.DetailData is not { SoldierDatas: var soldiers })
            return null;
        var attackers = AliveOf(soldiers);
        if (PowerOf(attackers) <= 0 || DefendersOf(target) is not { } defenders)
            return null;
        var threat = PowerAgainst(attackers, defenders, UnitMix.HasWalls(target.FieldObjectType));
        return GetDifficulty(PowerOf(defenders), threat) switch
        {
            EExpectedDifficulty.Victory => EWarningOutlook.Safe,
            EExpectedDifficulty.Scuffle => EWarningOutlook.Close,
            _ => EWarningOutlook.Lost,
        };
    }

    private static List<(DataCenter.Soldier.DataNode? Kind, long Amount)>? DefendersOf(EarlyWarningReport.TargetOwner target) =>
        target.FieldObjectType switch
        {
            EFieldObjectType.City =>
            [
                .. MySoldierContextManager
                    .Instance.GetTargetStateCitySoldierData(ESoldierState.Alive)
                    .Select(static kind => ((DataCenter.Soldier.DataNode?)kind.Row, kind.Amount)),
            ],
            EFieldObjectType.UserTroop => AliveOf(FieldObjectContextManager.Instance.GetTroop(target.Id)?.Soldiers),
            EFieldObjectType.GatherObject => AliveOf(
                FieldObjectContextManager.Instance.GetTroop(TroopManager.Instance.FindMyTroopStayAt(target.Id))?.Soldiers
            ),
            _ => null,
        };
}
