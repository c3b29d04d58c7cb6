namespace DataCenter.UIBattleFloater;

/// Numbers and words that rise from a battle, by kind and side.
[Table(52)]
public sealed partial class Root
{
    public WidgetPositionSettingNode[] WidgetPositionSettingList { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class WidgetPositionSettingNode
{
    public string Id { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EBattleFloatingCategory Category { get; private set; }
    public float Duration { get; private set; }
    public float DurationShorteningRate { get; private set; }
    public int DisplayOrder { get; private set; }
    public bool IsStack { get; private set; }
    public WidgetInfoNode WidgetInfoNode { get; private set; }
}

[Row]
public sealed partial class WidgetInfoNode
{
    public IdentificationNode[] IdentificationList { get; private set; }
}

[Row]
public sealed partial class IdentificationNode
{
    [Key] public ERelationship Type { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
    public PositionNode[] PositionList { get; private set; }
}

[Row]
public sealed partial class PositionNode
{
    [Reference("UIBattleFloater.WidgetPositionSetting@id")] public string Id { get; private set; }
}
