/*
 * Finds the first statistic of a type by scanning in order; a null sequence counts as empty.
 */
using NetworkMessage;

namespace Verdanth;

public static class StatisticExtantions
{
    [Listed]
    public static CharacterStatisticData? FindStatistic(this IEnumerable<CharacterStatisticData> datas, ECharacterStatisticType type) =>
        datas.FirstOrDefault(data => data.type == type);
}
