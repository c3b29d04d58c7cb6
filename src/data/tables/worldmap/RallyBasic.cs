namespace DataCenter.RallyBasic;

/// <summary>Rallies: how long they gather and how many soldiers may come.</summary>
[Table(104)]
public sealed partial class Root
{
    public partial RallyReadyMinuteNode[] RallyReadyMinuteList { get; }
    public partial RallyTroopUnitAmountLimitNode[] RallyTroopUnitAmountLimitList { get; }
    public partial StationNode StationNode { get; }
}

[Row]
public sealed partial class RallyReadyMinuteNode
{
    [Capital] public partial int Minute { get; }
    public partial int Order { get; }
}

[Row]
public sealed partial class RallyTroopUnitAmountLimitNode
{
    public partial EFieldObjectType FieldObjectType { get; }
    public partial long Value { get; }
    public partial int? Level { get; }
}

[Row]
public sealed partial class StationNode
{
    public partial bool IsOneTroopPerUser { get; }
    public partial int MaxTroopSize { get; }
}
