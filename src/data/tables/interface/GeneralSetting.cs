namespace DataCenter.GeneralSetting;

/// <summary>One number for each member of `EGeneralSetting`: limits, delays and switches of the whole game.</summary>
[Table(18)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial SettingValueNode SettingValueNode { get; }
}

[Row]
public sealed partial class SettingValueNode
{
    public partial int Value { get; }
}
