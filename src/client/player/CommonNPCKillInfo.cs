/*
 * Holds the beaten level of one kind of monster and reacts when a new record changes it.
 * CreateInstance picks the subclass for barbarians; UpdateLevel stores the level and passes the
 * old and new ones to Kill, which does nothing in the base class and shows a toast in the
 * subclass.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The highest level of one kind of monsters that the player has beaten.</summary>
public class CommonNPCKillInfo(NPCKillMaxRecord record)
{
    [Listed]
    public ENPCType NPCType { get; } = record.npcType;
    public int Level { get; private set; } = (int)record.level;

    public static CommonNPCKillInfo CreateInstance(NPCKillMaxRecord record) =>
        record.npcType == ENPCType.Barbarian ? new BarBarianCommonNPCKillInfo(record) : new CommonNPCKillInfo(record);

    public void UpdateLevel(int level)
    {
        var before = Level;
        Level = level;
        Kill(before, level);
    }

    protected virtual void Kill(int prevLevel, int newLevel) { }
}

/// <summary>Tells the player after a victory that hillfolk of the next level can now be attacked.</summary>
public sealed class BarBarianCommonNPCKillInfo(NPCKillMaxRecord record) : CommonNPCKillInfo(record)
{
    public int MaxLevel { get; } = FindMaxLevel();

    protected override void Kill(int prevLevel, int newLevel)
    {
        // Repeated or lower levels stay silent, as do records that arrive before the login has
        // ended.
        if (newLevel <= prevLevel || !GameManager.Instance.IsEndLogin)
            return;
        var toast = newLevel == MaxLevel ? "BarbarianFirstKillNoticeLast" : "BarbarianFirstKillNotice";
        // Going from 4 to 5 passes 5 and 6 to the text.
        UIToastManager.Instance.ShowToast(toast, StringUtil.SafeFormat(StringTable.GetUIToastTextString(toast), newLevel, newLevel + 1));
    }

    private static int FindMaxLevel()
    {
        var barbarian = DataContext.Tables.NPC.DataList.FirstOrDefault(static row => row.NpcType == ENPCType.Barbarian)?.Id;
        // Gives -1 when no level row matches.
        return DataContext
            .Tables.NpcLevel.DataList.Where(row => row.GroupId == barbarian)
            .Select(static row => row.Level ?? -1)
            .DefaultIfEmpty(-1)
            .Max();
    }
}
