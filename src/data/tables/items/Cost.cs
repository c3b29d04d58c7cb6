using NetworkMessage;

namespace DataCenter;

/// <summary>One part of a price that was reckoned from rows.</summary>
public sealed record Cost(EStuffType StuffType, string StuffId, long StuffAmount) : IStuff
{
    /// <summary>Adds prices up, each so many times; a negative count takes one off. What comes to nothing is left out.</summary>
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
