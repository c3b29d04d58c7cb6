namespace DataCenter.RallyBasic;

/// <summary>Rallies: how long they gather and how many soldiers may come.</summary>
[Table(104)]
public sealed partial class Root
{
    public partial RallyReadyMinuteNode[] RallyReadyMinuteList { get; }
    public partial RallyTroopUnitAmountLimitNode[] RallyTroopUnitAmountLimitList { get; }
    public partial StationNode StationNode { get; }

    /// <summary>Returns the most soldiers in a rally against a target, whose `level` is 0 if it has none; null without a limit.</summary>
    public long? LimitOf(EFieldObjectType target, int level)
    {
        var limits = Array.FindAll(RallyTroopUnitAmountLimitList, limit => limit.FieldObjectType == target);
        return (Array.Find(limits, limit => limit.Level == level) ?? Array.Find(limits, static limit => limit.Level is null))?.Value;
    }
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
