/*
 * Keeps one setting for all memorials beside the list of memorials. A row holds the assets to show
 * in each state, one reward for digging the memorial out and another for restoring it, and stats
 * by level.
 */
namespace DataCenter.FieldObjectMemorial;

/// <summary>Memorials that scouts find: what digging out and restoring them gives.</summary>
[Table(132)]
public sealed partial class Root
{
    public partial SettingNode SettingNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class SettingNode
{
    /// <summary>
    /// Stands outside the rows, so it cannot differ between memorials.
    /// </summary>
    [Capital] public partial int MemorialActiveMax { get; }
}

[Row, Texts("MemorialName", "MemorialDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Counts seconds, while the times of occupied buildings are in minutes.
    /// </summary>
    public partial int ScoutMemorialRestoreActiveSec { get; }
    [Asset] public partial string ObjectResourcePath { get; }
    public partial string PopupIcon { get; }
    /// <summary>
    /// Pick the entry by its State, not by its place in the list.
    /// </summary>
    public partial AssetsByStateNode[] AssetsByStateList { get; }
    public partial MemorialExcavateRewardNode MemorialExcavateRewardNode { get; }
    public partial MemorialRestoreRewardNode MemorialRestoreRewardNode { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class AssetsByStateNode
{
    public partial EMemorialState State { get; }
    [Asset] public partial string UiTemplate { get; }
    [Asset] public partial string UiIcon { get; }
}

[Row]
public sealed partial class MemorialExcavateRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class MemorialRestoreRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}

[Row]
public sealed partial class StatDataNode
{
    public partial int Level { get; }
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    /// <summary>
    /// Kept as text, so it must be parsed before any calculation.
    /// </summary>
    public partial string StatValue { get; }
    /// <summary>
    /// Null when the level sets no count for reaching a next one, as a highest level would.
    /// </summary>
    public partial int? NextLevelActiveCount { get; }
}
