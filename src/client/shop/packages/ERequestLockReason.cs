namespace Verdanth;

/// <summary>Requests of the shop. Only one of each kind can be under way at a time.</summary>
public enum ERequestLockReason
{
    Purchase,
    SyncPackageStore,
    DailyGod,
    GrowthFund,
}
