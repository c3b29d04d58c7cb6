namespace DataCenter.CombatSetting;

/// Numbers of the battle rules.
[Table(50)]
public sealed partial class Root
{
    public DataNode DataNode { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public CommonNode[] CommonList { get; private set; }
}

[Row]
public sealed partial class CommonNode
{
    [Key] public ECombatSetting Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public float SettingValue { get; private set; }
}
