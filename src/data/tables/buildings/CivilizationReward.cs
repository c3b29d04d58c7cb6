namespace DataCenter.CivilizationReward;

/// Rewards for choosing a civilization.
[Table(158)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    [Key] public ECivilizationType CivilizationType { get; private set; }
    public StuffNode StuffNode { get; private set; }
}

[Row]
public sealed partial class StuffNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}
