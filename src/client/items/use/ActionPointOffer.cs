using DataCenter;

namespace Verdanth;

/// <summary>Action points that come without an item: the free claim of the day, or a purchase that gets dearer each time.</summary>
public sealed record ActionPointOffer(bool IsFreeCharge)
{
    // The kind of point that counts the free claims left today, or tells which purchase of the day comes next.
    private EPointType Counter => IsFreeCharge ? EPointType.ActionPointFreeChargeCount : EPointType.ActionPointBuy;
    private long Count => MyCharacterContextManager.Instance.GetResourceAmount(Counter);
    private DataCenter.PointInfo.DataNode? Row => DataContext.Tables.PointInfo.GetDataNode(Counter);

    public int AddCount => Row?.AddCount ?? 0;
    public bool IsAvailable => !IsFreeCharge || Count >= 1;

    /// <summary>The id of the toast that says why the player cannot have the offer now; null otherwise.</summary>
    [RowOf("UIToast")]
    public string? Refusal =>
        !IsAvailable ? "Fail_FreeActionPointTaken"
        : IsFreeCharge && MyCharacterContextManager.Instance.GetResourceData(EPointType.ActionPoint) is { IsOverMaxChargeCount: true }
            ? "Fail_FreeActionPointNoRoom"
        : null;

    /// <summary>The price in gems.</summary>
    public long Price => Row?.PriceAfter(Math.Max(0, Count - 1)) ?? 0;
}
