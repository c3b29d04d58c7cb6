/*
 * Builds a list of ways to gain action points and carries out the one the player picks.
 * ListEntries chooses and orders the entries, then TemplateOf and JointOf give offers their own
 * row and leave the rest to the base class. A click on an offer goes through
 * OnActionPointUseClicked, which refuses, asks or charges gems before Request contacts the server.
 * Resource changes come back through OnResourceChanged, which lays out the rows again only when an
 * offer may look different.
 */
using ClientNetwork;

namespace Verdanth;

/// <summary>
/// Offers more action points: the free claim, the player's potions, or else a purchase. Also shows when the next point comes by itself.
/// </summary>
public sealed class UIActionPointChargePopup : UIResourceChargePopup
{
    /// <summary>
    /// Both offers can be shared because they hold only a flag; counts, price and refusal are read
    /// anew at each access.
    /// </summary>
    private static readonly ActionPointOffer FreeClaim = new(IsFreeCharge: true);
    private static readonly ActionPointOffer Purchase = new(IsFreeCharge: false);

    [Required]
    private Template _actionPointFreeChargingTemplate;
    private Label? _next;
    /// <summary>
    /// Fullness at the last resource change. The free claim's refusal depends on it, so a flip
    /// means the rows are outdated.
    /// </summary>
    private bool _wasFull;

    private bool IsFull => Resource is { IsOverMaxChargeCount: true };

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIActionPointChargePopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _wasFull = IsFull;
        MyCharacterContextManager.Instance.BindResourceChanged(OnResourceChanged).EndWith(_disposables);
        // The countdown has to move between resource changes too, hence the call each second.
        Util.PeriodicCall(ShowNext, 1).EndWith(_disposables);
        ShowNext();
    }

    // Remembers that the player has seen today's free claim, so that its badge goes.
    protected override void HandleRelease()
    {
        base.HandleRelease();
        if (IsExiting)
            return;
        OrvekPlayerPrefs.SetBoolUnique(OrvekPlayerPrefsKey.SeenFreeActionPoints, true);
        ReddotManager.Instance.Refresh(ReddotTagHelper.FreeActionPointReddotTag);
    }

    /// <summary>
    /// The purchase is listed only when there are no potions. The free claim leads while it can be
    /// taken and drops to the end once used.
    /// </summary>
    protected override IReadOnlyList<object> ListEntries()
    {
        var potions = base.ListEntries();
        IReadOnlyList<object> ways = potions.Count > 0 ? potions : [Purchase];
        return FreeClaim.IsAvailable ? [FreeClaim, .. ways] : [.. ways, FreeClaim];
    }

    protected override Template? TemplateOf(object entry) => entry is ActionPointOffer ? _actionPointFreeChargingTemplate : null;

    protected override OrvekScrollVHExtention JointOf(object entry) =>
        entry is ActionPointOffer
            ? new OrvekScrollVHExtention<UIItemUseListItemActionPoint, ActionPointOffer>(
                (row, offer) => row.SetData(offer, OnActionPointUseClicked)
            )
            : base.JointOf(entry);

    private void OnResourceChanged(string id, ResourceStuffBase resource)
    {
        var isFull = IsFull;
        // With a maximum of 100, going from 50 to 51 only updates the text, while 99 to 100
        // rebuilds the rows.
        if (id is nameof(EPointType.ActionPointBuy) or nameof(EPointType.ActionPointFreeChargeCount) || isFull != _wasFull)
            ShowItems(keepPlace: true);
        _wasFull = isFull;
        ShowNext();
    }

    private void OnActionPointUseClicked(ActionPointOffer offer, SceneObject icon)
    {
        if (Resource is not { } points)
            return;
        // Clamped because the amount can exceed the maximum. With 80 of 100 points and a claim of
        // 50, room is 20, so the player is asked first and 20 is reported as the gain.
        var room = Math.Max(0, points.MaxChargeCount - points.Amount);
        if (offer.Refusal is { } refusal)
            UIToastManager.Instance.ShowToast(refusal);
        else if (!offer.IsFreeCharge)
            GemButton.Spend(offer.Price, () => Request(offer, offer.AddCount, icon).Forget());
        else if (offer.AddCount > room)
            UIManager.Instance.Ask("UIActionPointOverPossess", () => Request(offer, room, icon).Forget(), room);
        else
            Request(offer, offer.AddCount, icon).Forget();
    }

    private async Task Request(ActionPointOffer offer, long gain, SceneObject icon)
    {
        // Only the kind of offer is sent; `gain` serves just the toast and the flying icons.
        var reply = await NetworkManager.Instance.Send<SC_ACTION_POINT_BUY>(new CS_ACTION_POINT_BUY { isFree = offer.IsFreeCharge });
        if (reply?.result != EResultCS.Success)
            return;
        UIToastManager.Instance.ShowToastFormat(offer.IsFreeCharge ? "ClaimActionPoint" : "BuyActionPoint", gain);
        ShowTrail(new UIStuffIcon.DataParam(EStuffType.Point, ResourceTypeId, gain), icon);
    }

    private void ShowNext()
    {
        if (Resource is PointStuff { IsOverMaxChargeCount: false } points)
            _next.SetTextSafe(StringUtil.FormatUI("NextActionPoint", (points.NextChargeTime - TimeUtil.Now).ToString(@"mm\:ss")));
        else
            _next.SetTextSafe(StringUtil.FormatUI("ActionPointsAreFull"));
    }
}
