using DataCenter;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>Compares the strength of a troop with that of a monster, and tells how their fight is likely to end.</summary>
public static class DifficultyPowerHelper
{
    public enum EExpectedDifficulty
    {
        Defeat,
        Scuffle,
        Victory,
    }

    private const double Concentration = FightRules.Concentration;

    private static DifficultyResource Settings => DifficultyResource.Instance;

    public static double GetDifficultyPower(SoldierRow? kind, long amount) => kind is null ? 0 : Settings.Weigh(kind) * amount;

    /// <summary>Returns the strength of a monster of this level that has lost no soldiers.</summary>
    public static double CalcDifficultyPower(DataCenter.NpcLevel.DataNode? level) => PowerOf(SoldiersOf(level));

    /// <summary>Returns the strength of the troop's soldiers who can still fight.</summary>
    public static double CalcDifficultyPower(FieldObjectTroop? troop) => PowerOf(AliveOf(troop?.Soldiers));

    /// <summary>Returns the soldiers of a monster of this level that has lost none.</summary>
    public static List<(SoldierRow? Kind, long Amount)> SoldiersOf(DataCenter.NpcLevel.DataNode? level) =>
        [.. level?.RefNodeBy_TroopPreset()?.SoldierList.Select(static one => (one.RefNodeBy_Id(), (long)one.Count)) ?? []];

    /// <summary>Returns the soldiers who can still fight.</summary>
    public static List<(SoldierRow? Kind, long Amount)> AliveOf(IEnumerable<SoldierData>? soldiers) =>
        [
            .. soldiers
                ?.Where(static group => group.state == ESoldierState.Alive)
                .Select(static group => (group.GetSoldierData(), group.amount))
                ?? [],
        ];

    public static double PowerOf(IEnumerable<(SoldierRow? Kind, long Amount)> soldiers) =>
        soldiers.Sum(static group => GetDifficultyPower(group.Kind, group.Amount));

    /// <summary>
    /// Returns the strength of attackers against these defenders. It is higher when the attackers' kinds beat those of the defenders.
    /// </summary>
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
    /// Returns the strength of a side whose troops fight one after the other. A full troop is worth more than the same soldiers in several
    /// small ones.
    /// </summary>
    public static double CalcSidePower(IEnumerable<double> troops) => troops.Sum(static power => Math.Pow(power, Concentration));

    /// <summary>
    /// Returns the strength of one troop that is worth as much as several, each of which has a fight of its own against the same enemy.
    /// </summary>
    public static double CombinePowers(IEnumerable<double> troops) => Math.Pow(CalcSidePower(troops), 1 / Concentration);

    [Listed]
    public static double CalcDifficultyPower(FieldObjectNpcTroop? monster, bool bCalcCurrentSoldier) =>
        bCalcCurrentSoldier ? CalcDifficultyPower(monster) : CalcDifficultyPower(monster?.LevelNode);

    public static bool IsShowDifficulty(IFieldObject? target) => target is FieldObjectNpcTroop { Node.ShowNpcDifficulty: true };

    public static EExpectedDifficulty GetDifficulty(double baseDifficultyPower, double targetDifficultyPower)
    {
        var percent = baseDifficultyPower / targetDifficultyPower * 100;
        return Judge(percent < Settings.DefeatPercent, percent > Settings.VictoryPercent);
    }

    /// <summary>
    /// Returns by which factor the player's bonuses and these commanders strengthen the soldiers, compared with a usual enemy's commanders.
    /// </summary>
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
