using DataCenter;

namespace Verdanth;

/// <summary>
/// A job that a window offers to start. `Start` sends the request, with true to complete the job at once for gems, and ends with the
/// server's reply.
/// </summary>
public sealed record WorkOffer(
    [property: RowOf("StringUI")] string CaptionId,
    IReadOnlyList<IStuff> Costs,
    long Seconds,
    Func<bool, Task> Start
)
{
    /// <summary>
    /// Returns the toast that says why the job cannot be started; null when it can. It is called when the offer is shown and again at each
    /// tap.
    /// </summary>
    public Func<string?> Refusal { get; init; } = static () => null;

    /// <summary>Called with the id of the toast that has said why the job cannot be started.</summary>
    public Action<string>? Refused { get; init; }

    /// <summary>
    /// The toast that says why the job can't be started normally, so that the player can only pay gems to finish it at once. Null when it
    /// can be started normally.
    /// </summary>
    public string? TimedRefusal { get; init; }
}
