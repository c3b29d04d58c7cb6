using DataCenter;

namespace Cook.Sprites;

/// <summary>Something that the author of a file under `content/sprites` has to mend.</summary>
public sealed class SpriteFault(string file, int line, string cause) : Exception(cause)
{
    public Finding Finding => new(file, line, 0, Message);

    /// <summary>What one failed piece of work tells: itself, or all that it gathered.</summary>
    public static IEnumerable<Finding> FindingsOf(Exception problem) =>
        problem switch
        {
            SpriteFault fault => [fault.Finding],
            AggregateException all => all.InnerExceptions.SelectMany(FindingsOf),
            _ => throw problem,
        };
}
