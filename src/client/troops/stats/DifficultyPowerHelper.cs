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

    // Blows grow with the root of a troop's number.
    private const double Concentration = 1.5;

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

    /// <summary>
    /// A side whose troops meet the enemy's one after the other: whole, they are worth more than the same soldiers in small parts.
    /// </summary>
    public static double CalcSidePower(IEnumerable<double> troops) => troops.Sum(static power => Math.Pow(power, Concentration));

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
