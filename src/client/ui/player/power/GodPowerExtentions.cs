/*
 * Turns soldier, research and commander data into power values with the help of the data tables.
 * Nothing is stored here, so callers must convert again after a level or state changes. A missing
 * row adds 0 instead of failing.
 */
using DataCenter;
using NetworkMessage;
using OBase.SharedRule;

namespace Verdanth;

/// <summary>How strong one thing makes its owner.</summary>
public static class GodPowerExtentions
{
    private static IDataTables Tables => DataContext.Tables;

    /// <summary>Only who can fight, or soon can again, counts.</summary>
    public static SoldierGodPower CreateGodPower(this SoldierData soldiers) =>
        new(
            soldiers.state is ESoldierState.Alive or ESoldierState.SligntDamaged or ESoldierState.Upgrading
                ? soldiers.amount * (soldiers.GetSoldierData()?.GodPower ?? 0)
                : 0
        );

    /// <summary>
    /// `templateId` finds the research, but its level rows are keyed by `Id`. Only the present
    /// level's row is read: level 3 gives that row's `GodPower`, without adding those of levels 1
    /// and 2.
    /// </summary>
    public static ResearchGodPower CreateGodPower(this ResearchData research) =>
        new(
            Tables.Research.GetDataNodeByIndex(research.templateId) is { } row
                ? Tables.ResearchLevel.GetDataNode(row.Id, research.level)?.GodPower ?? 0
                : 0
        );

    public static CommanderGodPower CreateGodPower(this CommanderData commander)
    {
        // Without this row there is no rarity, skill list or blessing to look up, so even the
        // abilities count 0.
        if (Tables.CommanderBasic.GetDataNodeByIndex(commander.templateId) is not { } row)
            return new CommanderGodPower(0, 0, 0, 0, 0);
        // Matches by the skill's `Index`, not its position in the list; `0L` makes the sum a long.
        var skills = commander.skillLevels.Sum(one =>
            Array.Find(row.SkillList, skill => skill.Index == one.index) is { } skill
                ? Tables.CommanderSkillLevel.GetDataNode(skill.SkillId, one.level)?.GodPower ?? 0
                : 0L
        );
        var abilities = commander.abilityList.Sum(static one =>
            Tables.CommanderAbility.GetDataNodeByIndex(one.templateId) is { } ability
                ? Tables.CommanderAbilityLevel.GetDataNode(ability.Id, one.level)?.GodPower ?? 0
                : 0L
        );
        return new CommanderGodPower(
            row.GodPower,
            Tables.CommanderLevel.GetDataNode(row.Rarity, commander.level)?.GodPower ?? 0,
            abilities,
            skills,
            Tables.CommanderBlessingLevel.GetDataNode(row.BlessingId, commander.blessLevel)?.GodPower ?? 0
        );
    }
}
