namespace Verdanth;

/// <summary>The shop's requests of which only one may be under way.</summary>
public enum ERequestLockReason
{
    Purchase,
    SyncPackageStore,
    DailyGod,
    GrowthFund,
}
