namespace Verdanth;

/// <summary>Why a package cannot be bought: what the player is told, and what lies behind it.</summary>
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
