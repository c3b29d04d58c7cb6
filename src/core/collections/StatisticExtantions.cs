using NetworkMessage;

namespace Verdanth;

public static class StatisticExtantions
{
    /// <summary>The first statistic of that kind.</summary>
    [Listed]
    public static CharacterStatisticData? FindStatistic(this IEnumerable<CharacterStatisticData> datas, ECharacterStatisticType type) =>
        datas.FirstOrDefault(data => data.type == type);
}
