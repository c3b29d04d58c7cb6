using DataCenter;
using NetworkMessage;
using SoldierRow = DataCenter.Soldier.DataNode;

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

    public static double GetDifficultyPower(SoldierRow? kind, long amount) => kind is null ? 0 : Settings.Weigh(kind) * amount;

    /// <summary>A monster of this level at full strength.</summary>
    public static double CalcDifficultyPower(DataCenter.NpcLevel.DataNode? level) => PowerOf(SoldiersOf(level));

    /// <summary>The soldiers of a troop who can still fight.</summary>
    public static double CalcDifficultyPower(FieldObjectTroop? troop) => PowerOf(AliveOf(troop?.Soldiers));

    /// <summary>Those whom a monster of this level has at full strength.</summary>
    public static List<(SoldierRow? Kind, long Amount)> SoldiersOf(DataCenter.NpcLevel.DataNode? level) =>
        [.. level?.RefNodeBy_TroopPreset()?.SoldierList.Select(static one => (one.RefNodeBy_Id(), (long)one.Count)) ?? []];

    /// <summary>Those who can still fight.</summary>
    public static List<(SoldierRow? Kind, long Amount)> AliveOf(IEnumerable<SoldierData>? soldiers) =>
        [
            .. soldiers
                ?.Where(static group => group.state == ESoldierState.Alive)
                .Select(static group => (group.GetSoldierData(), group.amount))
                ?? [],
        ];

    public static double PowerOf(IEnumerable<(SoldierRow? Kind, long Amount)> soldiers) =>
        soldiers.Sum(static group => GetDifficultyPower(group.Kind, group.Amount));

    /// <summary>What the power of attackers is worth against these defenders: more when they are of the kinds that beat them.</summary>
    public static double PowerAgainst(
        List<(SoldierRow? Kind, long Amount)> attackers,
        List<(SoldierRow? Kind, long Amount)> defenders,
        bool areWalled = false
    )
    {
        var (own, other) = (UnitMix.Of(attackers), UnitMix.Of(defenders));
        var force = own.GetForceAgainst(other, areWalled) / other.GetForceAgainst(own);
        return PowerOf(attackers) * Math.Pow(force, 1 / Concentration);
    }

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

    /// <summary>How many times as strong the player's bonuses and these commanders make his soldiers as others are under theirs.</summary>
    public static double GetEdge(List<(SoldierRow? Kind, long Amount)> soldiers, CommanderData? main, CommanderData? sub) =>
        FightRules.GetEdge(DataContext.Tables, StatManager.Instance, soldiers, main?.Stats, sub?.Stats);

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
