namespace DataCenter.AllianceSetting;

/// Prices of an alliance's changes, and one number for each member of `EAllianceSetting`.
[Table(86)]
public sealed partial class Root
{
    public CreateCostNode CreateCostNode { get; private set; }
    public InitialChangeCostNode InitialChangeCostNode { get; private set; }
    public NameChangeCostNode NameChangeCostNode { get; private set; }
    public CustomizeCostNode CustomizeCostNode { get; private set; }
    public SkillDataNode[] SkillDataList { get; private set; }
    public GeneralSettingNode[] GeneralSettingList { get; private set; }
}

[Row]
public sealed partial class CreateCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class InitialChangeCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class NameChangeCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class CustomizeCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class SkillDataNode
{
    [Reference("SkillCore.Data@id")] public string SkillId { get; private set; }
}

[Row]
public sealed partial class GeneralSettingNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Value { get; private set; }
}
