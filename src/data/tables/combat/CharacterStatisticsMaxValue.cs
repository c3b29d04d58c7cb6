namespace DataCenter.CharacterStatisticsMaxValue;

/// Upper bounds of the player's statistics.
[Table(151)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public ECharacterStatisticType Type { get; private set; }
    public long MaxValue { get; private set; }
}
