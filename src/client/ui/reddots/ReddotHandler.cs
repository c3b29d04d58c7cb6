using System.Text;

namespace Verdanth;

/// <summary>
/// Tells what a badge counts. Each feature derives records from this, with parameters as their members. Equal records are counted once for
/// all their badges.
/// </summary>
[Inline]
public abstract record ReddotHandler
{
    /// <summary>The count is taken anew when this tag is refreshed, or one above or below it.</summary>
    public string ActivationTag { get; set; } = ReddotTagHelper.RootReddotTag.TagValue;

    /// <summary>Returns the count; 0 hides the badge.</summary>
    public abstract int Internal_Evaluate();

    /// <summary>
    /// Whether the badge is never red. For what may be worth a look, such as offers and reports, but cannot be collected now.
    /// </summary>
    public virtual bool IsQuiet => false;

    // Leaves out `ActivationTag`, which says when something is counted, but not what.
    public virtual bool Equals(ReddotHandler? other) => other is not null && EqualityContract == other.EqualityContract;

    public override int GetHashCode() => EqualityContract.GetHashCode();

    // Leaves out the base's members: the record's text is the name under which the player's preferences keep it, so it must not change.
    protected virtual bool PrintMembers(StringBuilder builder) => false;
}

/// <summary>Counts the sum of other handlers.</summary>
public sealed record ReddotHandlerGroup : ReddotHandler
{
    /// <summary>Names of handlers in `ReddotResource`.</summary>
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

/// <summary>Keeps handlers by name, for several badges to use.</summary>
public sealed class ReddotResource : AssetSingleton<ReddotResource>
{
    private Map<string, ReddotHandler> _reddotHandlers = [];

    public static ReddotHandler? Find(string id) => Instance._reddotHandlers.Get(id);
}
