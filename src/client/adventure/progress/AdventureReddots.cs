/*
 * Turns the adventure's claimable rewards into badge numbers. The shared base checks the unlock
 * first and only then passes the adventure's manager to the subclass's Count, so the subclasses
 * don't test the lock themselves.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A badge that counts the rewards to claim in the adventure; 0 while the adventure is locked.</summary>
public abstract record AdventureReddot : ReddotHandler
{
    protected AdventureReddot() => ActivationTag = ReddotTagHelper.AdventureReddotTag.TagValue;

    public override int Internal_Evaluate() =>
        ContentsManager.Instance.TryCheckUnlock(EContentsType.Adventure) ? Count(AdventureManager.Instance) : 0;

    protected abstract int Count(AdventureManager adventure);
}

public sealed record HasAdventureDailyReward : AdventureReddot
{
    /// <summary>
    /// Gives 1 only when both conditions hold: a daily reward without enough stars still counts as
    /// 0.
    /// </summary>
    protected override int Count(AdventureManager adventure) => adventure.ExistDailyReward && adventure.HasStarsForDailyReward ? 1 : 0;
}

public sealed record HasStarCountReward : AdventureReddot
{
    public int StarCount { get; set; }

    /// <summary>
    /// Without a current chapter the left side is null, which isn't equal to true, so the result is
    /// 0.
    /// </summary>
    protected override int Count(AdventureManager adventure) => adventure.CurChapter?.CanObtainStarCountReward(StarCount) == true ? 1 : 0;
}

public sealed record HasStarCountRewardInDefaultChapter : AdventureReddot
{
    protected override int Count(AdventureManager adventure) => adventure.CurChapter?.GetTotalObtainableStarCountReward() ?? 0;
}

public sealed record HasStarCountRewardInLeftChapter : AdventureReddot
{
    protected override int Count(AdventureManager adventure) => adventure.ExistLeftReward();
}

public sealed record HasStarCountRewardInRightChapter : AdventureReddot
{
    protected override int Count(AdventureManager adventure) => adventure.ExistRightReward();
}
