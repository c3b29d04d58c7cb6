namespace DataCenter.FieldObjectMemorial;

/// Memorials that scouts find: what digging out and restoring them gives.
[Table(132)]
public sealed partial class Root
{
    public SettingNode SettingNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class SettingNode
{
    [Capital] public int MemorialActiveMax { get; private set; }
}

[Row, Texts("MemorialName", "MemorialDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int ScoutMemorialRestoreActiveSec { get; private set; }
    [Asset] public string ObjectResourcePath { get; private set; }
    public string PopupIcon { get; private set; }
    public AssetsByStateNode[] AssetsByStateList { get; private set; }
    public MemorialExcavateRewardNode MemorialExcavateRewardNode { get; private set; }
    public MemorialRestoreRewardNode MemorialRestoreRewardNode { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class AssetsByStateNode
{
    public EMemorialState State { get; private set; }
    [Asset] public string UiTemplate { get; private set; }
    [Asset] public string UiIcon { get; private set; }
}

[Row]
public sealed partial class MemorialExcavateRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class MemorialRestoreRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    public int Level { get; private set; }
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string StatValue { get; private set; }
    public int? NextLevelActiveCount { get; private set; }
}
