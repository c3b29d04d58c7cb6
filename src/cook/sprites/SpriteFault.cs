using DataCenter;

namespace Cook.Sprites;

/// <summary>A mistake in a file under `content/sprites`, which its author has to correct.</summary>
public sealed class SpriteFault(string file, int line, string cause) : Exception(cause)
{
    public Finding Finding => new(file, line, 0, Message);

    /// <summary>
    /// Returns the findings of a failure: that of a single fault, or those of all faults that an `AggregateException` holds.
    /// </summary>
    public static IEnumerable<Finding> FindingsOf(Exception problem) =>
        problem switch
        {
            SpriteFault fault => [fault.Finding],
            AggregateException all => all.InnerExceptions.SelectMany(FindingsOf),
            _ => throw problem,
        };
}
