/*
 * Describes each rally monster: its troop, the action points, how long it stays alive, and the
 * rewards to display. The troop is written out in the row, with its commanders and soldiers, so
 * changing one monster leaves the others alone.
 */
namespace DataCenter.FieldObjectRallyNpc;

/// <summary>Monsters that only a rally can attack.</summary>
[Table(157)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("RallyNpcName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ERallyNpcType RallyNpcType { get; }
    /// <summary>
    /// Advice on the units to bring, as is RecommendUnitCount; the monster's own force is in
    /// TroopNode.
    /// </summary>
    public partial int RecommendUnitTier { get; }
    public partial int RecommendUnitCount { get; }
    public partial int AliveTimeSec { get; }
    public partial int ActionPoint { get; }
    public partial string ProfilePath { get; }
    public partial string FloatingUIIcon { get; }
    public partial TroopNode TroopNode { get; }
    public partial DisplayRewardNode[] DisplayRewardList { get; }
}

[Row]
public sealed partial class TroopNode
{
    public partial CommanderBasicSetNode CommanderBasicSetNode { get; }
    public partial SoldierNode[] SoldierList { get; }
}

[Row]
public sealed partial class CommanderBasicSetNode
{
    [Reference("CommanderBasicSet.Data@id")] public partial string MainId { get; }
    /// <summary>
    /// Null when only a main commander leads.
    /// </summary>
    [Reference("CommanderBasicSet.Data@id")] public partial string? SubId { get; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public partial string Id { get; }
    /// <summary>
    /// Adds up over the list to the monster's full force.
    /// </summary>
    public partial int Count { get; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
