/*
 * Adds up the commander's power from five sources and answers stat questions through one cached
 * `CommanderStats`. The power figures are worked out at each call, so they follow every change at
 * once. The stat getters go through `Stats`, built on first use from the present level, grade,
 * skills and abilities. The blessing counts towards power but isn't passed to `Stats`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>What a commander adds to the player's power and to a troop.</summary>
public sealed partial class CommanderData
{
    /// <summary>
    /// Null makes the next read of `Stats` build the sums. `UpdateCommander` and `Reset_Abilities`
    /// clear it after changing levels; other code that changes them must too, or old sums stay in
    /// use.
    /// </summary>
    private CommanderStats? _stats;

    public int GodPowerBase => DataNode?.GodPower ?? 0;
    public int GodPowerByLevel => GetLevelNode(Level)?.GodPower ?? 0;
    public int GodPowerBySkills => SkillDataList.Where(static skill => skill.IsValid).Sum(static skill => skill.GodPower);
    public int GodPowerByAbilities => AbilityDataList.Sum(static ability => ability.GodPower);
    public int GodPowerByBlessing => BlessingData.GodPower;

    /// <summary>The sums of all stats from skills and abilities. They are calculated again after each change.</summary>
    public CommanderStats Stats =>
        _stats ??= new CommanderStats(
            Tables,
            RarityType,
            Level,
            Grade,
            [
                .. SkillDataList
                    .Where(static skill => skill.LevelNode is not null)
                    .Select(static skill => (skill.LevelNode!, !skill.IsValid)),
            ],
            AbilityDataList.Select(static ability => ability.GetLevelNode()).OfType<DataCenter.CommanderAbilityLevel.DataNode>()
        );

    /// <summary>
    /// The cast on the first term makes each addition `long`, so the sum can't overflow `int`.
    /// </summary>
    public long GetTotalGodPower() => (long)GodPowerBase + GodPowerByLevel + GodPowerByAbilities + GodPowerBySkills + GodPowerByBlessing;

    /// <summary>Returns the number of soldiers that the commander's level adds to a troop.</summary>
    public int GetAvailableTroopsCount() => Stats.LevelTroops;

    /// <summary>
    /// Reads the earlier level's row directly, since `Stats` is built for the present `Level`.
    /// </summary>
    public int GetPreviousTroopsCount() => CommanderStats.TroopsOf(GetLevelNode(PreviousLevel));

    public int GetActionPointDecrease() => Stats.ActionPointDecrease;

    public float GetSkillValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Stats.GetSkillValue(type, targetType, targetId, specificTarget);

    public float GetAbilityValue(EStatType type, EStatTargetType targetType = default, string targetId = "", bool specificTarget = false) =>
        Stats.GetAbilityValue(type, targetType, targetId, specificTarget);

    public float GetAbilityAndSkillValue(
        EStatType type,
        EStatTargetType targetType = default,
        string targetId = "",
        bool specificTarget = false
    ) => Stats.GetAbilityAndSkillValue(type, targetType, targetId, specificTarget);
}
