namespace DataCenter.CharacterStatisticsMaxValue;

/// <summary>Upper bounds of the player's statistics. No rule uses them.</summary>
[Table(151)]
public sealed class Root : TableRoot<ECharacterStatisticType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial ECharacterStatisticType Type { get; }
    public partial long MaxValue { get; }
}
