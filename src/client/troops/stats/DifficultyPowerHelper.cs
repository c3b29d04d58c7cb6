using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Weighs a troop against a monster, and tells how a fight is likely to end.</summary>
public static class DifficultyPowerHelper
{
    public enum EExpectedDifficulty
    {
        Defeat,
        Scuffle,
        Victory,
    }

    private static DifficultyResource Settings => DifficultyResource.Instance;

    public static double GetDifficultyPower(DataCenter.Soldier.DataNode? kind, long amount) =>
        kind is null ? 0 : Settings.Weigh(kind) * amount;

    /// <summary>A monster of this level at full strength.</summary>
    public static double CalcDifficultyPower(DataCenter.NpcLevel.DataNode? level) =>
        level?.RefNodeBy_TroopPreset()?.SoldierList.Sum(static group => GetDifficultyPower(group.RefNodeBy_Id(), group.Count)) ?? 0;

    /// <summary>The soldiers of a troop who can still fight.</summary>
    public static double CalcDifficultyPower(FieldObjectTroop? troop) =>
        troop
            ?.Soldiers.Where(static group => group.state == ESoldierState.Alive)
            .Sum(static group => GetDifficultyPower(group.GetSoldierData(), group.amount))
        ?? 0;

    [Listed]
    public static double CalcDifficultyPower(FieldObjectNpcTroop? monster, bool bCalcCurrentSoldier) =>
        bCalcCurrentSoldier ? CalcDifficultyPower(monster) : CalcDifficultyPower(monster?.LevelNode);

    public static bool IsShowDifficulty(IFieldObject? target) => target is FieldObjectNpcTroop { Node.ShowNpcDifficulty: true };

    public static EExpectedDifficulty GetDifficulty(double baseDifficultyPower, double targetDifficultyPower)
    {
        var percent = baseDifficultyPower / targetDifficultyPower * 100;
        return Judge(percent < Settings.DefeatPercent, percent > Settings.VictoryPercent);
    }

    public static EExpectedDifficulty GetAdventureDifficulty(double baseDifficultyPower, double targetDifficultyPower)
    {
        var share = baseDifficultyPower / (baseDifficultyPower + targetDifficultyPower) * 100;
        return Judge(share <= Settings.AdventureDefeatPercent, share >= Settings.AdventureVictoryPercent);
    }

    private static EExpectedDifficulty Judge(bool isTooWeak, bool isStrongEnough)
    {
        if (isTooWeak)
            return EExpectedDifficulty.Defeat;
        return isStrongEnough ? EExpectedDifficulty.Victory : EExpectedDifficulty.Scuffle;
    }
}
