namespace DataCenter.NeighbourAdvice;

/// <summary>What neighbours answer to a newcomer's questions.</summary>
[Table(189)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }

    /// <summary>
    /// The words that tell the question, in several forms with a `|` between them. Of one form all must occur: an English word's beginning,
    /// a Korean one anywhere.
    /// </summary>
    public partial string Asked { get; }
    public partial string English { get; }
    public partial string Korean { get; }
}
