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
        var attackers = soldiers
            .Where(static group => group.state == ESoldierState.Alive)
            .Sum(static group => GetDifficultyPower(group.GetSoldierData(), group.amount));
        if (attackers <= 0 || PowerOf(target) is not { } defenders)
            return null;
        return GetDifficulty(defenders, attackers) switch
        {
            EExpectedDifficulty.Victory => EWarningOutlook.Safe,
            EExpectedDifficulty.Scuffle => EWarningOutlook.Close,
            _ => EWarningOutlook.Lost,
        };
    }

    private static double? PowerOf(EarlyWarningReport.TargetOwner target) =>
        target.FieldObjectType switch
        {
            EFieldObjectType.City => MySoldierContextManager
                .Instance.GetTargetStateCitySoldierData(ESoldierState.Alive)
                .Sum(static kind => GetDifficultyPower(kind.Row, kind.Amount)),
            EFieldObjectType.UserTroop => CalcDifficultyPower(FieldObjectContextManager.Instance.GetTroop(target.Id)),
            EFieldObjectType.GatherObject => CalcDifficultyPower(
                FieldObjectContextManager.Instance.GetTroop(TroopManager.Instance.FindMyTroopStayAt(target.Id))
            ),
            _ => null,
        };
}
