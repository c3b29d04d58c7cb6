using DataCenter;

namespace Verdanth;

/// <summary>Computes how many soldiers the player's commanders may lead, and the parts that this number is made of.</summary>
public static class CharacterHelper
{
    private static StatManager Stats => StatManager.Instance;

    /// <summary>The level of the player's temple. Until the city's buildings are loaded, it is the level that the map shows.</summary>
    internal static int TempleLevel =>
        VillageManager.MyVillageData.TempleData?.LevelData.Level ?? MyCharacterContextManager.Instance.MyCityData?.GetLevel() ?? 0;

    /// <summary>Returns how many soldiers a march under these commanders can have.</summary>
    public static long GetAvailableSoldierTotalCount(CommanderData primaryCommander, CommanderData? subCommander) =>
        TroopRules.GetCapacity(Stats, GetAvailableTroopsCountByTemple(), primaryCommander.Stats, subCommander?.Stats);

    /// <summary>Returns how many soldiers a march under these commanders can have without any bonuses.</summary>
    public static long GetAvailableSoldierTroopsCount(CommanderData primaryCommander, CommanderData? subCommander) =>
        TroopRules.GetBaseCapacity(GetAvailableTroopsCountByTemple(), primaryCommander.Stats, subCommander?.Stats);

    /// <summary>Returns how many soldiers a commander adds to a march as its second.</summary>
    public static long GetAvailableSoldierTotalCountAsSubCommander(CommanderData curCommander, CommanderData? coCommander)
    {
        var troops = GetAvailableTroopCountByGrade(curCommander, isPrimaryCommander: false);
        return troops
            + GetAvailableTroopCountByCommanderSkill(troops, curCommander, coCommander)
            + TroopRules.GetPlayerBonus(Stats, troops);
    }

    public static long GetAvailableTroopsCountByTemple() => GetTempleStat(EStatType.Troops);

    public static long GetAvailableTroopCountByGrade(CommanderData commander, bool isPrimaryCommander) =>
        commander.Stats.GetGradeTroops(isPrimaryCommander);

    public static long GetAvailableTroopCountByCommanderSkill(long troops, CommanderData primaryCommander, CommanderData? subCommander) =>
        TroopRules.Bonus(troops, TroopRules.GetSkillRate(primaryCommander.Stats, subCommander?.Stats));

    public static long GetAvailableTroopCountByResearch() => (long)Stats.GetTotal(EStatType.TroopsUp_Number);

    /// <summary>Returns the amount of a stat that the temple's present level gives.</summary>
    internal static long GetTempleStat(EStatType type)
    {
        var sum = 0L;
        foreach (var stat in DataContext.Tables.BuildingLevel.GetDataNode(EBuildingType.Temple, TempleLevel)?.StatDataList ?? [])
            if (stat.RefNodeBy_StatId()?.StatType == type && Util.TryParse(stat.StatValue, out long value))
                sum += value;
        return sum;
    }
}
