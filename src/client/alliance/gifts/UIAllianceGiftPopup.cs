/*
 * Lets the player browse, open and delete alliance gifts, drawing its state from the shared
 * AllianceGiftLists. SetType chooses the type and ShowGifts takes a fresh list of it; changes in
 * AllianceGiftLists come back as signals that redraw the list, the buttons or the experience bar.
 * A single gift is requested by its row and answered in OnReceived, while opening all normal gifts
 * is requested here and ends with a reward popup. In both cases the points then fly to
 * `_giftPointTarget`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window with the player's gifts of one type, to open them and to delete old ones, and with the alliance's gift level.
/// </summary>
public sealed class UIAllianceGiftPopup : UIAlliancePopupBase
{
    [Required]
    private UIScrollListView _list;

    [Required]
    private UITab _tab;

    // The points of opened gifts fly to this object. Their number then floats upwards from it.
    [Required]
    private SceneObject _giftPointTarget;

    [Required]
    private Template _textAnimation;
    private Label? _giftLevelText,
        _giftProgressText;
    private Slider? _giftSlider;
    private SceneObject? _isEmptyObject;
    private UIORVEKButton? _deleteButton,
        _allReceiveButton;

    private EAllianceGiftType _curGiftType;
    /// <summary>
    /// The gifts on display, in a list of its own that ShowGifts replaces. The gift objects are
    /// shared with AllianceGiftLists, so their data stays current even when this list's order does
    /// not.
    /// </summary>
    private List<AllianceGiftList> _giftDatas = [];

    private static AllianceGiftLists Gifts => Alliance.Gift.GiftLists;

    /// <summary>
    /// Asks for the gift experience before opening. Without a reply, or when the player is in no
    /// alliance by then, no window opens.
    /// </summary>
    public static async Task Open()
    {
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIAllianceGiftPopup",
            static () => NetworkManager.Instance.Send<SC_ALLIANCE_GIFT_GET_EXP>(new CS_ALLIANCE_GIFT_GET_EXP())
        );
        if (reply is not null && Alliance.IsJoined)
            _ = UIManager.Instance.OpenPopupAsync("UIAllianceGiftPopup");
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Rare gifts are the default tab. Normal wins only when it alone has something to open: 0
        // rare and 3 normal choose Normal, but 0 and 0 choose Rare.
        var hasOnlyNormal =
            Gifts.ReceiveableGiftCount(EAllianceGiftType.Rare) == 0 && Gifts.ReceiveableGiftCount(EAllianceGiftType.Normal) > 0;
        // Moves the toggle silently, because SetType is called directly further down, once the
        // listeners are in place.
        _tab.SetToggleOn((int)(hasOnlyNormal ? EAllianceGiftType.Normal : EAllianceGiftType.Rare), notify: false);
        _tab.OnTabItemClick.Listen(_disposables, tab => SetType((EAllianceGiftType)tab));
        Gifts.OnUpdate_GiftList.Listen(_disposables, () => ShowGifts(keepPlace: true));
        Gifts.OnReceive_GiftList.Listen(_disposables, OnReceived);
        Gifts.OnUpdate_GiftExp.Listen(_disposables, ShowExperience);
        OnClick(_allReceiveButton, OnClickAllReceiveNormal);
        OnClick(_deleteButton, OnClickDelete);
        SetType(hasOnlyNormal ? EAllianceGiftType.Normal : EAllianceGiftType.Rare);
        ShowExperience();
    }

    private void SetType(EAllianceGiftType type)
    {
        _curGiftType = type;
        ShowGifts(keepPlace: false);
    }

    private void ShowGifts(bool keepPlace)
    {
        _giftDatas = Gifts.Gifts(_curGiftType);
        _isEmptyObject.SetActiveSafe(_giftDatas.Count == 0);
        _list.Show<UIAllianceGiftList, AllianceGiftList>(_giftDatas, static (row, gift) => row.SetData(gift), keepPlace: keepPlace);
        ShowButtons();
    }

    private void ShowButtons()
    {
        _allReceiveButton.SetActiveSafe(_curGiftType == EAllianceGiftType.Normal);
        _allReceiveButton.SetStateSafe(StateOf(Gifts.ReceiveableGiftCount(EAllianceGiftType.Normal) > 0));
        // Gifts that cannot be opened are either expired or already opened, and those can be
        // deleted. With 5 gifts of which 2 can be opened, 3 remain to delete and the button is
        // active.
        _deleteButton.SetStateSafe(StateOf(_giftDatas.Count > Gifts.ReceiveableGiftCount(_curGiftType)));
    }

    private void ShowExperience()
    {
        var (exp, most) = Gifts.Experience;
        _giftLevelText.SetTextSafe(StringUtil.FormatUI("AllianceGiftLevel", Gifts.Level));
        _giftProgressText.SetTextSafe(StringUtil.FormatUI("VipGauge", exp.ToThousandSeperated(), most.ToThousandSeperated()));
        // 30 of 120 fills a quarter. After the last level both numbers are equal, so the bar is
        // full. `most` is 0 only when no level requires experience, and the bar then stays empty.
        _giftSlider?.Value = most == 0 ? 0 : (double)exp / most;
    }

    // After a single gift was opened, its row stays in place, so that nothing moves under the finger. When it was the last row in view, the
    // list scrolls on by one.
    private void OnReceived((List<AllianceGiftList> Gifts, bool IsByType) received)
    {
        if (received.IsByType)
        {
            ShowGifts(keepPlace: false);
            return;
        }
        // A single opening raises the signal with exactly one gift.
        var gift = received.Gifts[0];
        // Redraws the rows from the old `_giftDatas`. AllianceGiftLists has already moved the gift
        // to the opened group, so fetching the list anew would make the row jump.
        _list.Refill();
        ShowButtons();
        // Without a row on screen there is nothing for the points to fly from.
        if (_list.GetViewHolderByItem(gift) is not { } row)
            return;
        if (row.Root.Find<UIAllianceGiftList>() is { } shown)
        {
            shown.FlyReward();
            FlyPoints(shown.Picture, gift.GiftPoint);
        }
        var seen = _list.VisibleRows.Where(one => _list.IsWithinView(one.Root)).Select(static one => one.Index).ToList();
        // With rows 3 to 7 in view, opening row 7 scrolls to row 4, while opening row 5 moves
        // nothing.
        if (row.Index >= seen.Max())
            _list.ScrollTo(seen.Min() + 1, AllianceResource.Instance.ReceiveMoveScrollTime);
    }

    private static void ShowAsPoints(UIStuffIcon icon, long points) =>
        icon.SetData(
            StuffUtil.FindIcon(DataContext.Tables.AllianceGift.CommonNode.AllianceGiftPointIcon),
            StringUtil.FormatUI("AllianceGiftPoint"),
            points
        );

    private void FlyPoints(SceneObject from, long points) =>
        TrailEffectManager
            .Instance.AsyncTrailOnContentRewardAcquire(
                icon => ShowAsPoints(icon, 0),
                from,
                _giftPointTarget,
                () =>
                {
                    // This runs when the flight ends, by which time the window and its target may
                    // be gone.
                    if (IsStillOpen)
                        UIManager.Instance.CreateAsync<UITextAnimation>(
                            _textAnimation,
                            _giftPointTarget,
                            number => number.ChangeShowText(points)
                        );
                }
            )
            .Forget();

    /// <summary>
    /// Opens all normal gifts with one request, then shows the merged rewards with the total points
    /// as an extra item. Any reply other than success, or none at all, ends it quietly.
    /// </summary>
    private async Task OnClickAllReceiveNormal()
    {
        if (Gifts.ReceiveableGiftCount(EAllianceGiftType.Normal) == 0)
        {
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceGiftNothingToReceive);
            return;
        }
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE>(
            new CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE { type = EAllianceGiftType.Normal }
        );
        if (reply?.result != EResultCS.Success)
            return;
        // The points are not taken from the reply but looked up by each gift's template. A gift
        // without a row in the table adds 0.
        var points = reply.datas.Sum(static gift =>
            (long)(DataContext.Tables.AllianceGift.GetDataNodeByIndex(gift.stuffTemplateId)?.ConstantRewardNode.AllianceGiftPoint ?? 0)
        );
        var rewards = MailUtil.MergeSameReward(reply.datas.Select(static gift => gift.reward));
        await UIManager.UntilClosed(
            UIManager.Instance.OpenPopupAsync<UIRewardPopup>(
                "NormalRewardPopup",
                popup =>
                {
                    popup.SetData(rewards, trailEffect: true, sort: false);
                    popup.AddItem(icon => ShowAsPoints(icon, points));
                }
            )
        );
        // Reached only after the reward popup has closed. The points belong to many gifts, so they
        // start from the window itself and not from a row.
        if (IsStillOpen)
            FlyPoints(Owner, points);
    }

    private void OnClickDelete()
    {
        // Copied so that the request deletes the type the question was about, even if
        // `_curGiftType` changes before the answer.
        var type = _curGiftType;
        if (_giftDatas.Count == Gifts.ReceiveableGiftCount(type))
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceGiftNothingToDelete);
        else
            UIManager.Instance.Ask(
                "UIAllianceGiftDelete",
                () => NetworkManager.Instance.SendToServer(new CS_ALLIANCE_GIFT_DELETE_BY_TYPE { type = type })
            );
    }
}
