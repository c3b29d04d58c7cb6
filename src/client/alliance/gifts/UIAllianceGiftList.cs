/*
 * Shows one gift in the gift window's list and sends the request to open it. SetData may give the
 * same row another gift later, so the button handler, registered once in CheckBindings, reads
 * `_giftId` at the time of the click. The reply goes to AllianceGiftLists, whose events make the
 * window redraw its rows.
 */
using static Verdanth.AllianceGiftLists;

namespace Verdanth;

/// <summary>The row of one gift. Once the gift is opened, the row shows what was in it.</summary>
public sealed class UIAllianceGiftList : UIWidget
{
    [Required]
    private UIStuffIcon _stuffIcon;
    private Label? _nameText,
        _reasonText,
        _giftPointText;
    private UIORVEKText? _remainTimeText;
    private UIORVEKButton? _receiveButton;
    private Map<GiftState, SceneObject> _states = [];
    private long _giftId;

    /// <summary>The gift's icon, from which its points fly.</summary>
    public SceneObject Picture => _stuffIcon.Owner;

    public void SetData(AllianceGiftList gift)
    {
        _giftId = gift.ObjectId;
        // `State` depends on the clock, so it is read once to keep the icon and the state objects
        // in agreement.
        var state = gift.State;
        // An opened gift whose reward has amount 0 still shows the gift's own icon.
        if (state == GiftState.Received && gift.RewardStuffData.amount > 0)
            _stuffIcon.SetData(gift.RewardStuffData, UIStuffIconContextParams.ShowTooltipOnly).HasDetailInfo = true;
        else
            _stuffIcon.SetDataByAllianceGift(gift.Row, 0, UIStuffIconContextParams.ShowTooltipOnly).ShowAmount = false;
        _stuffIcon.Apply();
        // The name comes from the icon, so the icon must have its data first.
        _nameText.SetTextSafe(_stuffIcon.StuffName);
        _reasonText.SetTextSafe(
            gift.Data.packageTemplateId == 0
                ? StringUtil.FormatUI("AllianceGiftUnknownSender")
                : StringUtil.FormatUI("AllianceGiftSender", Markup.Literal(gift.PackageSender), gift.PackageName)
        );
        _giftPointText.SetTextSafe(StringUtil.FormatUI("Increment", gift.GiftPoint.ToThousandSeperated()));
        // Sets each object on or off, so that a reused row loses the look of its former gift.
        foreach (var (shownIn, look) in _states)
            look.Active = shownIn == state;
        _remainTimeText.SetTimeTextSafe(gift.ExpireTime);
    }

    public void FlyReward() => _stuffIcon.PlayTrailEffect();

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _receiveButton?.OnClick.Listen(
            Life,
            () => NetworkManager.Instance.SendToServer(new CS_ALLIANCE_GIFT_RECEIVE_BY_ID { id = _giftId })
        );
    }
}
