/*
 * Describes monsters level by level and finds a row by monster and level. The root keeps the rows
 * in DataList and groups them on the first search, so later searches need not scan the list. A row
 * points to its kind in NPC and its troop in TroopPreset, and nests its effects and the rewards to
 * display.
 */
namespace DataCenter.NpcLevel;

/// <summary>Every level of every monster: its troop, its looks and what it may drop.</summary>
[Table(60)]
public sealed partial class Root
{
    /// <summary>
    /// Null until the first call of GetDataNode, then kept for the life of the root. It is not
    /// rebuilt if DataList changes.
    /// </summary>
    private ILookup<(string GroupId, int? Level), DataNode>? _byLevel;

    public partial DataNode[] DataList { get; }

    /// <summary>Returns the first row for this monster and level. Some monsters have several rows for one level.</summary>
    public DataNode? GetDataNode(string groupId, int? level)
    {
        // Groups the rows instead of building a dictionary, which would throw on the second row
        // with the same monster and level. A null level is a valid part of the key and matches
        // only rows without a level.
        _byLevel ??= DataList.ToLookup(static row => (row.GroupId, row.Level));
        // A lookup yields an empty sequence for an unknown key, so the result is then null. Within
        // a group the rows keep the order of DataList: if rows 4 and 9 share a monster and level,
        // row 4 is returned.
        return _byLevel[(groupId, level)].FirstOrDefault();
    }
}

[Row, Texts("NpcName")]
public sealed partial class DataNode
{
    /// <summary>
    /// Identifies exactly one row, so use it where GroupId and Level may fit several.
    /// </summary>
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("NPC.Data@id")] public partial string GroupId { get; }
    public partial int? Level { get; }
    public partial int? Exp { get; }
    [Reference("TroopPreset.Data@id")] public partial string TroopPreset { get; }
    public partial bool IsUsefloatingUIIcon { get; }
    [Asset] public partial string FloatingUIIconPath { get; }
    public partial EAppearanceType AppearanceType { get; }
    public partial string BannermanAnimationKey { get; }
    public partial string TroopInfoString { get; }
    public partial bool IsShowRageGauge { get; }
    public partial HighlightEffectNode[] HighlightEffectList { get; }
    public partial DisplayRewardNode[] DisplayRewardList { get; }
}

[Row]
public sealed partial class HighlightEffectNode
{
    [Key] public partial EHighlightEffectType HighlightEffectType { get; }
    public partial string EffectId { get; }
    public partial bool IsLoop { get; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    /// <summary>
    /// An explicit number for the entry, beside its position in the list.
    /// </summary>
    public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial int StuffAmount { get; }
}
