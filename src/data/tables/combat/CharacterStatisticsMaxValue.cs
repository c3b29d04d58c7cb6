namespace DataCenter.CharacterStatisticsMaxValue;

/// Upper bounds of the player's statistics.
[Table(151)]
public sealed class Root : TableRoot<ECharacterStatisticType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial ECharacterStatisticType Type { get; }
    public partial long MaxValue { get; }
}
