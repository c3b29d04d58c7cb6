using NetworkMessage;

namespace DataCenter;

/// <summary>One part of a price that is calculated from rows.</summary>
public sealed record Cost(EStuffType StuffType, string StuffId, long StuffAmount) : IStuff
{
    /// <summary>
    /// Adds up prices, each multiplied by its `Times`; a negative number subtracts the price. Parts that come to 0 or less are left out.
    /// </summary>
    public static List<Cost> Sum(params IEnumerable<(IEnumerable<IStuff> Price, long Times)> parts) =>
        [
            .. parts
                .SelectMany(
                    static part => part.Price,
                    static (part, one) => new Cost(one.StuffType, one.StuffId, one.StuffAmount * part.Times)
                )
                .GroupBy(static one => (one.StuffType, one.StuffId))
                .Select(static same => same.First() with { StuffAmount = same.Sum(static one => one.StuffAmount) })
                .Where(static one => one.StuffAmount > 0),
        ];
}
