namespace Verdanth;

/// <summary>Why a package cannot be bought: the message for the player, and the rule behind it.</summary>
public readonly record struct PurchaseRefusal(EPurchaseFailureReason Reason, ECauseReason Cause);

public enum EPurchaseFailureReason
{
    FailedTransaction_Unavailable,
    FailedPurchasePackageSoldOut,
    FailedPurchasePackageWrongStepUp,
}

public enum ECauseReason
{
    RequiredVipLevel,
    TermOver,
    ExceededPurchase,
    PreviousStepConditionUnmet,
}
