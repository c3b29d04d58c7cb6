using System.Numerics;
using DataCenter;
using DataCenter.FieldObjectSearch;

namespace Verdanth;

/// <summary>Looks up which kinds and levels of objects can be searched for in the player's world.</summary>
public static class FieldSearchRows
{
    private static Root Table => DataContext.Tables.FieldObjectSearch;

    /// <summary>The highest level of monsters in the table. Monsters of this level may not appear in the player's world yet.</summary>
    public static int HighestMonsterLevel =>
        Table.DataList.Where(static row => row.ObjectType == EFieldObjectType.NPC).Select(static row => row.Level).DefaultIfEmpty().Max();

    /// <summary>
    /// Returns the row with the name, text and picture of a tab in the search panel; null when its kind of object doesn't exist in this
    /// world.
    /// </summary>
    public static UINode? GetTab(EFieldSearchType type) =>
        Table.UIList.FirstOrDefault(row => row.DetailType == type && IsOfThisWorld(row.WorldType, row.Season));

    /// <summary>
    /// Returns one row for each level of this kind of object, the lowest level first. Levels of monsters that don't appear in the kingdom
    /// yet are left out.
    /// </summary>
    public static List<DataNode> GetLevels(EFieldSearchType type)
    {
        var most = type == EFieldSearchType.Barbarian ? GetSpawningMonsterLevel() : int.MaxValue;
        var name = type.ToString();
        return
        [
            .. Table
                .DataList.Where(row => row.DetailType == name && row.Level <= most && IsOfThisWorld(row.WorldType, row.Season))
                .OrderBy(static row => row.Level),
        ];
    }

    /// <summary>
    /// Returns the highest level of monsters, up to `limit`, that the player's best troop is likely to beat; 1 when there is none.
    /// </summary>
    public static int GetFittingMonsterLevel(int limit)
    {
        var troop = new Formation(new MarchPlan(Vector2.Zero, null, ETargetType.Action, null, []));
        return DataContext
                .Tables.NpcLevel.DataList.Where(row => row.RefNodeBy_GroupId()?.NpcType == ENPCType.Barbarian && row.Level <= limit)
                .Where(row => troop.JudgeAgainst(row) == DifficultyPowerHelper.EExpectedDifficulty.Victory)
                .Max(static row => row.Level)
            ?? 1;
    }

    /// <summary>
    /// Returns the lowest level of gather points of this kind that fill the troop that the player could send now; the highest level when
    /// none does. If a larger troop waits on the map for orders, the room that it has left counts.
    /// </summary>
    public static int GetFittingPointLevel(EFieldSearchType type)
    {
        var troop = new Formation(new MarchPlan(Vector2.Zero, null, ETargetType.Action, null, []), purpose: EUnitPrioritySet.Gather);
        var levels = DataContext
            .Tables.FieldObjectGatherLevel.DataList.Where(row => row.GatherObjectType.ToString() == type.ToString())
            .OrderBy(static row => row.Level)
            .ToList();
        var room = TroopManager.Instance.FindWaiting(troop.SoldierCount) is { } waiting
            ? waiting.MaxLoadage - waiting.GetLoadedCurrencyCountByLoadRatio(1)
            : troop.Load;
        var load = room / (FieldObjectGatherExtensions.GetDataNode(levels[0].GatherObjectType)?.CurrencyLoad ?? 1);
        return (levels.Find(row => row.ResourceDeposit >= load) ?? levels[^1]).Level;
    }

    /// <summary>
    /// Returns the name of the bonus that the player must research before this resource can be gathered; null if none is needed.
    /// </summary>
    public static string? GetUnlockStat(EFieldSearchType type) =>
        type switch
        {
            EFieldSearchType.StoneMine => "Unlock_Gathering_Stone",
            EFieldSearchType.GoldVein => "Unlock_Gathering_Gold",
            _ => null,
        };

    /// <summary>Whether the search finds monsters of this level only at a later stage of the kingdom's chronicle.</summary>
    public static bool IsForLater(int monsterLevel) => monsterLevel > GetSpawningMonsterLevel() && monsterLevel <= HighestMonsterLevel;

    // Returns the highest level of monsters that appear in the kingdom now. It depends on the stage of the kingdom's chronicle. If the
    // stage is unknown or not in the table, the table's last entry is used.
    private static int GetSpawningMonsterLevel()
    {
        var chronicle = ChronicleManager.Instance.ChronicleData;
        var chronicleId = DataContext.Tables.Chronicle.GetDataNodeByIndex(chronicle?.chronicleTemplateId ?? 0)?.Id;
        return DataContext
            .Tables.FieldSpawnChronicleData.DataList.Where(row =>
                row is { ObjectType: EFieldObjectType.NPC, DetailType: nameof(EFieldSearchType.Barbarian) }
                && (chronicleId is null || row.ChronicleId == chronicleId)
            )
            .Select(row =>
                row.GetSpawnDataNode(chronicle?.currentStageNumber ?? 0)
                ?? row.SpawnDataList.MaxBy(static stage => stage.ChronicleStageNumber)
            )
            .Select(static stage => stage?.LvMax ?? 0)
            .DefaultIfEmpty()
            .Max();
    }

    private static bool IsOfThisWorld(EWorldType? world, int? season) =>
        MyCharacterContextManager.Instance.InSvSServer()
            ? world == EWorldType.SvS && season == SVSInfoManager.Instance.SeasonNumber
            : world == EWorldType.Kingdom;
}
