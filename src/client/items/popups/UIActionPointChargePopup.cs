/*
 * Shows how full the action points are and lists the items that refill them. Refresh redraws
 * slider, countdown and list when the popup opens, then after each resource change or inventory
 * event, keeping the list's place. A one-second tick redraws the countdown alone. No amount is
 * stored here: Points is looked up anew each time.
 */
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>More action points, out of the player's own things or the store, and when the next one comes by itself.</summary>
public sealed class UIActionPointChargePopup : UIPopupBase
{
    [Required]
    private UICountSlider _points = null!;

    [Required]
    private UIScrollListView _items = null!;
    private Label? _next;

    private static PointStuff? Points => MyCharacterContextManager.Instance.GetResourceData(EPointType.ActionPoint) as PointStuff;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIActionPointChargePopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Refresh(keepPlace: true)).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => Refresh(keepPlace: true));
        Observable.Interval(TimeSpan.FromSeconds(1)).Subscribe(_disposables, _ => ShowNext());
        Refresh(keepPlace: false);
    }

    private void Refresh(bool keepPlace)
    {
        // Without action point data the earlier picture stays, because the lines below need a
        // non-null value.
        if (IsClosingOrClosed || Points is not { } points)
            return;
        _points.UpdateCount(points.Amount, points.MaxChargeCount);
        ShowNext();
        _items.Show<UIItemUseListItem, ItemNormal>(
            InventoryManager.Instance.GetResupplyItemsByString(points.Id),
            static (row, item) => row.SetData(item, static one => InventoryManager.Instance.UseItem(one, 1).Forget()),
            keepPlace: keepPlace
        );
    }

    private void ShowNext()
    {
        // At or above the maximum, or without data, the countdown is hidden. With 10 of 50 points
        // and 90 seconds to go it reads 01:30.
        var isGrowing = Points is { } points && points.Amount < points.MaxChargeCount;
        _next.SetActiveSafe(isGrowing);
        if (isGrowing)
            _next.SetTextSafe(
                StringUtil.SafeFormat(
                    DataCenter.StringTable.GetUIString("NextActionPoint"),
                    (Points!.NextChargeTime - TimeUtil.Now).ToString(@"mm\:ss")
                )
            );
    }
}
