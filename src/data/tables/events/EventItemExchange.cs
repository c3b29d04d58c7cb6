namespace DataCenter.EventItemExchange;

/// Events that exchange collected things for rewards.
[Table(141)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ECivilizationType CivilizationType { get; private set; }
    public ExchangeInfoNode[] ExchangeInfoList { get; private set; }
    public RemovalStuffInfoNode[] RemovalStuffInfoList { get; private set; }
}

[Row]
public sealed partial class ExchangeInfoNode
{
    [Key] public int Index { get; private set; }
    public int? ExchangeNumber { get; private set; }
    public ExchangeStuffNode[] ExchangeStuffList { get; private set; }
    public ExchangeRewardNode[] ExchangeRewardList { get; private set; }
}

[Row]
public sealed partial class ExchangeStuffNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class ExchangeRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class RemovalStuffInfoNode
{
    public EStuffType StuffType { get; private set; }
    [Key] public string StuffId { get; private set; }
    public RewardStuffInfoNode[] RewardStuffInfoList { get; private set; }
}

[Row]
public sealed partial class RewardStuffInfoNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
