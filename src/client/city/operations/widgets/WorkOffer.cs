using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// Work that a window offers to begin. `Start` asks the server, with true for "at once", and ends with its reply.
/// </summary>
public sealed record WorkOffer(
    [property: RowOf("StringUI")] string CaptionId,
    IReadOnlyList<IStuff> Costs,
    long Seconds,
    Func<bool, Task> Start
)
{
    /// <summary>Gives the toast that says why it cannot begin, or null. It is asked when the offer is shown and again at each tap.</summary>
    public Func<string?> Refusal { get; init; } = static () => null;

    /// <summary>Hears of each refusal once the player has been told.</summary>
    public Action<string>? Refused { get; init; }

    /// <summary>The toast that says why it can only be had at once; null when it can take its time too.</summary>
    public string? TimedRefusal { get; init; }

    /// <summary>What would make the work shorter once it runs.</summary>
    public required Func<List<ItemNormal>> Hourglasses { get; init; }

    public IEnumerable<(NetworkMessage.EStuffType Type, string Id, long Amount)> Price =>
        Costs.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount));
}
