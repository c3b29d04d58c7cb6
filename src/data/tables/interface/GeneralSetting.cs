namespace DataCenter.GeneralSetting;

/// One number for each member of `EGeneralSetting`: limits, delays and switches of the whole game.
[Table(18)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public SettingValueNode SettingValueNode { get; private set; }
}

[Row]
public sealed partial class SettingValueNode
{
    public int Value { get; private set; }
}
