namespace DataCenter.RallyBasic;

/// Rallies: how long they gather and how many soldiers may come.
[Table(104)]
public sealed partial class Root
{
    public RallyReadyMinuteNode[] RallyReadyMinuteList { get; private set; }
    public RallyTroopUnitAmountLimitNode[] RallyTroopUnitAmountLimitList { get; private set; }
    public StationNode StationNode { get; private set; }
}

[Row]
public sealed partial class RallyReadyMinuteNode
{
    [Capital] public int Minute { get; private set; }
    public int Order { get; private set; }
}

[Row]
public sealed partial class RallyTroopUnitAmountLimitNode
{
    public EFieldObjectType FieldObjectType { get; private set; }
    public long Value { get; private set; }
    public int? Level { get; private set; }
}

[Row]
public sealed partial class StationNode
{
    public bool IsOneTroopPerUser { get; private set; }
    public int MaxTroopSize { get; private set; }
}
