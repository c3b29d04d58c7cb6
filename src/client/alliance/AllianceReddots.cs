/*
 * Computes the counts behind the alliance's badges, reading the managers afresh at each
 * evaluation. `Internal_Evaluate` checks membership and the unlock first and only then calls the
 * subclass's `Count`, which can therefore rely on a joined alliance. Some records return a real
 * amount, others turn a yes or no into 1 or 0.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A badge about the alliance. Its count is 0 without an alliance, and until the player has unlocked alliances.</summary>
public abstract record AllianceReddot : ReddotHandler
{
    /// <summary>
    /// Sealed, so that no badge can skip the checks. The pattern also fails on a null `Instance`,
    /// and the unlock is asked about only once the pattern has matched.
    /// </summary>
    public sealed override int Internal_Evaluate() =>
        AllianceManager.Instance is { IsJoined: true } alliance && ContentsManager.Instance.TryCheckUnlock(EContentsType.Alliance)
            ? Count(alliance)
            : 0;

    protected abstract int Count(AllianceManager alliance);
}

public sealed record HasRegisteredAllianceSupportCount : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.SupportSystem.RegisteredSupportCount.Value;

    public override bool IsQuiet => true;
}

public sealed record HasAllianceNormalGiftCountReddot : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.Gift.GiftLists.ReceiveableGiftCount(EAllianceGiftType.Normal);
}

public sealed record HasAllianceRareGiftCountReddot : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.Gift.GiftLists.ReceiveableGiftCount(EAllianceGiftType.Rare);
}

public sealed record HasAllianceResearchFundingCountReddot : AllianceReddot
{
    /// <summary>
    /// The amount comes from the player's own resources, so `alliance` is not used here.
    /// </summary>
    protected override int Count(AllianceManager alliance) =>
        (int)MyCharacterContextManager.Instance.GetResourceAmount(EPointType.AllianceFundingRemainCount);

    public override bool IsQuiet => true;
}

public sealed record HasAllianceResourceMaxStorageReddot : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.HasMaxCurrencyInStorage ? 1 : 0;
}

public sealed record HasReddotAllianceEvaluate : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.HasAllianceEvaluate ? 1 : 0;
}

public sealed record HasReddotAllianceStoreNewGoods : AllianceReddot
{
    protected override int Count(AllianceManager alliance) => alliance.HasReddotStoreNewGoods();

    public override bool IsQuiet => true;
}
