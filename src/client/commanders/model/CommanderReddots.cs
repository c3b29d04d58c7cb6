/*
 * Counts what the player can do with commanders, as numbers for badges. A handler for one
 * commander looks it up by `Id` and hands it to its own `Count`, which calls the static counting
 * methods of the base record; the sum and the single badges share these, so they follow the same
 * conditions. The two handlers without an `Id` go through the commander table and evaluate a
 * temporary one-commander handler for each row, so they count commanders, not actions.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A badge that counts what the player can do for one commander, owned or not.</summary>
public abstract record CommanderReddotHandler : ReddotHandler
{
    protected CommanderReddotHandler() => ActivationTag = ReddotTagHelper.CommanderReddotTag.TagValue;

    public string Id { get; set; } = "";

    /// <summary>
    /// Asks for unsummoned commanders too, since the summon badge is about them. An id that finds
    /// no commander gives 0.
    /// </summary>
    public override int Internal_Evaluate() =>
        CommanderManager.Instance.GetCommander(Id, bIncludeUnsummoned: true) is { } one ? Count(one) : 0;

    protected abstract int Count(CommanderData commander);

    internal static int CountSummon(CommanderData one) => one.CanSummon() ? 1 : 0;

    /// <summary>
    /// Negative remainders become 0, so that they can't cancel other badges in the sum.
    /// </summary>
    internal static int CountAbility(CommanderData one) =>
        one.IsSummoned && one.IsAbilityLockReleased() ? Math.Max(0, one.GetRemainAbilityPoint()) : 0;

    internal static int CountSkill(CommanderData one) => one.IsSummoned && one.HasPossibleSkillLevelUp() ? 1 : 0;

    internal static int CountBlessing(CommanderData one) => one.IsSummoned && one.HasPossibleBlessingLevelUp() ? 1 : 0;
}

public sealed record HasCommanderSummonReddot : CommanderReddotHandler
{
    protected override int Count(CommanderData commander) => CountSummon(commander);
}

/// <summary>Counts the ability points that are left to spend.</summary>
public sealed record HasCommanderAbilityReddot : CommanderReddotHandler
{
    protected override int Count(CommanderData commander) => CountAbility(commander);
}

public sealed record HasCommanderSkillReddot : CommanderReddotHandler
{
    protected override int Count(CommanderData commander) => CountSkill(commander);
}

public sealed record HasCommanderBlessingReddot : CommanderReddotHandler
{
    protected override int Count(CommanderData commander) => CountBlessing(commander);
}

/// <summary>Adds up all badges of one commander.</summary>
public sealed record HasCommanderReddotFromId : CommanderReddotHandler
{
    /// <summary>
    /// A summoned commander with 3 points left and a possible skill level-up, but nothing else,
    /// gives 0 + 3 + 1 + 0 = 4.
    /// </summary>
    protected override int Count(CommanderData commander) =>
        CountSummon(commander) + CountAbility(commander) + CountSkill(commander) + CountBlessing(commander);
}

/// <summary>Counts the commanders whom the player can summon or improve.</summary>
public sealed record HasCommanderReddot : ReddotHandler
{
    /// <summary>
    /// A commander whose badges add up to 4 still adds only 1 here.
    /// </summary>
    public override int Internal_Evaluate() =>
        DataContext.Tables.CommanderBasic.DataList.Count(static row =>
            new HasCommanderReddotFromId { Id = row.Id }.Internal_Evaluate() > 0
        );
}

/// <summary>Counts the commanders who can be summoned.</summary>
public sealed record HasSummonableCommanderReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        DataContext.Tables.CommanderBasic.DataList.Count(static row =>
            new HasCommanderSummonReddot { Id = row.Id }.Internal_Evaluate() > 0
        );
}
