using System.Text;
using Engine;

namespace Verdanth;

/// <summary>
/// What a badge counts. A feature derives a record from this, with the parameters as its members: equal ones are counted once for all their
/// badges.
/// </summary>
[Inline]
public abstract record ReddotHandler
{
    /// <summary>It is counted anew when this tag, one above it or one below it is refreshed.</summary>
    public string ActivationTag { get; set; } = ReddotTagHelper.RootReddotTag.TagValue;

    /// <summary>0 hides the badge.</summary>
    public abstract int Internal_Evaluate();

    /// <summary>It counts what may be worth a look, such as offers and reports, and nothing that can be taken now: never in red.</summary>
    public virtual bool IsQuiet => false;

    // The tag says when it is counted, not what.
    public virtual bool Equals(ReddotHandler? other) => other is not null && EqualityContract == other.EqualityContract;

    public override int GetHashCode() => EqualityContract.GetHashCode();

    // Its text is its name in the player's file: what is counted, and nothing that changes.
    protected virtual bool PrintMembers(StringBuilder builder) => false;
}

/// <summary>Counts what others count, together.</summary>
public sealed record ReddotHandlerGroup : ReddotHandler
{
    /// <summary>Names of `ReddotResource`.</summary>
    public List<string> ChildBindings { get; set; } = [];

    public override int Internal_Evaluate() =>
        ChildBindings.Sum(static id => ReddotResource.Find(id) is { } child ? ReddotManager.Instance.Evaluate(child) : 0);

    public override bool IsQuiet =>
        ChildBindings.TrueForAll(static id =>
            ReddotResource.Find(id) is not { } child || child.IsQuiet || ReddotManager.Instance.GetCachedReddotValue(child) == 0
        );

    public bool Equals(ReddotHandlerGroup? other) => base.Equals(other) && ChildBindings.SequenceEqual(other!.ChildBindings);

    public override int GetHashCode() => HashCode.Combine(base.GetHashCode(), ChildBindings.Count);

    protected override bool PrintMembers(StringBuilder builder)
    {
        builder.AppendJoin(", ", ChildBindings);
        return true;
    }
}

/// <summary>Handlers that several badges name.</summary>
public sealed class ReddotResource : AssetSingleton<ReddotResource>
{
    private Map<string, ReddotHandler> _reddotHandlers = [];

    public static ReddotHandler? Find(string id) => Instance._reddotHandlers.Get(id);
}
