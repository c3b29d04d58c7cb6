namespace DataCenter.NeighbourAdvice;

/// <summary>What neighbours answer, whatever they are asked or told. A row without `Asked` and `Said` is found by the examples of `content/letters`.</summary>
[Table(189)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }

    /// <summary>What must be so between the two for the row to count. Without one it always counts.</summary>
    public partial ENeighbourFact? Fact { get; }

    /// <summary>
    /// The words of a question, in several forms with a `|` between them. Of one form all must occur: an English word's beginning, a Korean one
    /// anywhere. A `_` is the gap between two words, a `/` stands between alternatives of which the first tells how much the word counts, and a `^`
    /// before a word means what the neighbour himself had said before.
    /// </summary>
    public partial string? Asked { get; }

    /// <summary>The same for words that need not be a question.</summary>
    public partial string? Said { get; }

    /// <summary>A regular expression, without which in the text the row does not count. Its first group that occurs is the answer's `{it}`.</summary>
    public partial string? Quoted { get; }

    public partial EAnswerManner? Manner { get; }

    /// <summary>Whoever answers so by letter keeps his soldiers from the player's city for a day.</summary>
    public partial bool? PromisesPeace { get; }

    /// <summary>Several answers with a `|` between them come in turn.</summary>
    public partial string English { get; }
    public partial string Korean { get; }
}
