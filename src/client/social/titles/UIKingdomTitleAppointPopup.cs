/*
 * Lets the player choose a title for the owner of one city and asks the server to give it or take
 * it away. `SetData` must come before `HandleInitialize`, whose first `Pick` already looks up that
 * owner's title. `Pick` stores the selection and redraws the sections, while `UpdateProperty`
 * refreshes only the texts and buttons. Both refusal properties are worked out anew at each read
 * from the selection and the state of `KingdomTitleManager`. A click checks them, asks for
 * confirmation, and only then sends a request.
 */
using DataCenter;
using static DataCenter.TimeStringFormatter;
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Verdanth;

/// <summary>
/// Window that lists the titles which the player may give to another player, with a button that gives or takes away the selected one.
/// </summary>
public sealed class UIKingdomTitleAppointPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _categoryItemList;

    [Required]
    private Label _txtmInfo,
        _txtmRemainAppointTime;

    [Required]
    private UIKingdomTitleK1Count _count;

    // One of these is shown: `_btnRemove` when the other player holds the selected title, `_btnGem` when it costs gems, else
    // `_btnAppoint`.
    [Required]
    private UIORVEKButton _btnAppoint,
        _btnGem,
        _btnRemove;

    private long _characterId;
    private string _fullName = "";
    /// <summary>
    /// A row of the title table, not a record of the server, so the selection stays valid when a
    /// new list of holders arrives.
    /// </summary>
    private TitleRow? _selected;

    private static KingdomTitleManager Titles => KingdomTitleManager.Instance;

    // The template id of the other player's title, or 0.
    private int HeldTitle => Titles.CurTierDatas.Find(one => one.characterDbId == _characterId)?.templateId ?? 0;
    private bool IsNeedAppointCost => _selected?.KingdomTitleTier == EKingdomTitleTier.K1;
    /// <summary>
    /// Judged by the title that the other player holds now, not by the selected one, since a new
    /// title would replace it. For a player without a title it's enough to have authority over some
    /// tier.
    /// </summary>
    private bool HasAuthority => KingdomTitleManager.CanAppointTitle(KingdomTitleManager.MyTitle, HeldTitle);

    // The toast that says why the selected title can't be given; null when it can.
    [RowOf("UIToast")]
    private string? AppointRefusal =>
        _selected switch
        {
            null => "FailedKingdomTitleNotSelect",
            _ when IsNeedAppointCost && Titles.NextK1AppointCost is null => "ServerError_FailedKingdomTitleK1AppointCount",
            _ when Titles.GetRemainAppointTime(_selected) > TimeSpan.Zero => "ServerError_FailedKingdomTitleAppointCoolTime",
            _ when !HasAuthority => "FailedKingdomTitleNotUserAuthority",
            _ when _selected.TemplateId == HeldTitle => "ServerError_FailedAlreadyKingdomTitleAppoint",
            _ => null,
        };

    /// <summary>
    /// The toast that says why the title can't be taken away; null when it can. Authority is
    /// checked first, so a player who may give no titles gets that toast even when `HeldTitle` is
    /// 0.
    /// </summary>
    [RowOf("UIToast")]
    private string? RemoveRefusal =>
        HeldTitle switch
        {
            _ when !HasAuthority => "FailedKingdomTitleNotRemoveAuthority",
            0 => "FailedKingdomTitleNotAlreadyRemove",
            _ => null,
        };

    /// <summary>
    /// Sets who is to get a title: the owner of `city`. The city's object is not kept, since it may stand for another city before the
    /// window closes.
    /// </summary>
    public void SetData(FieldObjectCity city)
    {
        _characterId = city.CharacterId;
        _fullName = Markup.Literal(AllianceUtil.GetFullName(city.AllianceInitial, city.Nickname));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnAppoint.OnClick.Listen(_disposables, OnClickAppoint);
        _btnGem.OnClick.Listen(_disposables, OnClickAppoint);
        _btnRemove.OnClick.Listen(_disposables, OnClickRemove);
        // Picks the same row again, so that the cards look up their holders in the new list.
        Titles.OnKingdomTitleTierData.Listen(_disposables, _ => Pick(_selected));
        // The wait runs out without a message, and a change of `KingdomTitleK1AppointCount` raises
        // no signal. This repeated call is what brings both into the texts and buttons.
        Util.PeriodicCall(UpdateProperty, 1).EndWith(_disposables);
        // Starts with the other player's present title selected if the player has authority over
        // it, else with nothing selected.
        Pick(HasAuthority ? KingdomTitleManager.GetKingdomTitleData(HeldTitle) : null);
    }

    private void Pick(TitleRow? row)
    {
        _selected = row;
        var categories = KingdomTitleManager.GetAppointDatasFromCategory(KingdomTitleManager.MyTitle);
        // Each section gets `Pick` as its callback, so a tap on a card comes back here and moves
        // the mark in all sections.
        _categoryItemList.AddOrUpdateItems<UIKingdomTitleCategory>(
            categories.Count,
            (i, section) => section.SetData(categories[i], Pick, row)
        );
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        // With nothing selected the left side is null, which doesn't equal a `HeldTitle` of 0, so
        // `isHeld` is false.
        var isHeld = _selected?.TemplateId == HeldTitle;
        // Null for titles outside the council, but also when the king's appointments are used up.
        // With a limit of 3 and a count of 3, `price` is null, so `_btnAppoint` shows instead of
        // `_btnGem`, and `AppointRefusal` dims it.
        var price = IsNeedAppointCost ? Titles.NextK1AppointCost : null;
        var wait = _selected is null ? TimeSpan.Zero : Titles.GetRemainAppointTime(_selected);
        _txtmInfo.Text = _selected switch
        {
            null => StringUtil.FormatUI("KingdomTitleNotSelect", _fullName),
            _ when isHeld => StringUtil.FormatUI("KingdomTitleSelectAlreadyAppoint", _fullName),
            _ => StringUtil.FormatUI("KingdomTitleSelect", _fullName),
        };
        _txtmRemainAppointTime.Owner.Active = wait > TimeSpan.Zero;
        _txtmRemainAppointTime.Text = StringUtil.FormatUI("KingdomTitleRemainAppointTime", GetTimeString(wait, ETimeFormat.CountDown));
        _count.Show(IsNeedAppointCost);
        _btnRemove.Owner.Active = isHeld;
        _btnGem.Owner.Active = !isHeld && price is not null;
        _btnAppoint.Owner.Active = !isHeld && price is null;
        _btnGem.Text = UIKingdomTitleAppointConfirm.PriceText(price ?? 0);
        // The state is only for show: `OnClickAppoint` reads `AppointRefusal` itself before it
        // goes on.
        _btnGem.State = AppointRefusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _btnAppoint.State = _btnGem.State;
    }

    private void OnClickAppoint()
    {
        if (ToastRefusal(AppointRefusal))
            return;
        // Not null here, because `AppointRefusal` has a toast for an empty selection. The row and
        // the price are kept in locals, so a `Pick` while the question is open doesn't change what
        // the player agrees to.
        var row = _selected!;
        var price = IsNeedAppointCost ? Titles.NextK1AppointCost : null;
        UIManager.Instance.OpenPopupAsync<UIKingdomTitleAppointConfirm>(
            "UIKingdomTitleAppointConfirm",
            question =>
            {
                question.SetData(row, price);
                // The question shows its first button when `price` is null and its second
                // otherwise. The first passes 0, which skips the check for gems.
                question.SubscribeButtonEvents(_ => RequestAppoint(row, 0).Forget(), _ => RequestAppoint(row, price ?? 0).Forget());
            }
        );
    }

    private void OnClickRemove()
    {
        if (_selected is { } row && !ToastRefusal(RemoveRefusal))
            KingdomTitleManager.AskToRemove(row, () => RequestRemove(row).Forget());
    }

    private async Task RequestAppoint(TitleRow row, int price)
    {
        // `price` serves only this check and isn't part of the request.
        if (price > 0 && GemButton.TellLack(price))
            return;
        var request = new CS_KINGDOMTITLE_UPDATE_TIER { templateId = row.TemplateId, characterDbId = _characterId };
        var reply = await NetworkManager.Instance.Send<SC_KINGDOMTITLE_UPDATE_TIER>(request);
        // The window may have been closed during the wait. After a failure it stays open, so the
        // player can choose again.
        if (reply?.result == EResultCS.Success && !IsDead)
            Close();
    }

    private async Task RequestRemove(TitleRow row)
    {
        // The refusal is checked again, as holders or authority may have changed while the
        // question was open. A refusal sends nothing but still closes the window; a removal that
        // the server turns down leaves it open.
        var isOver = ToastRefusal(RemoveRefusal) || await KingdomTitleManager.RequestRemove(row, _characterId);
        if (isOver && !IsDead)
            Close();
    }

    // Shows why something isn't possible. Returns false when `toast` is null, and so nothing prevents it.
    private static bool ToastRefusal(string? toast)
    {
        if (toast is not null)
            UIToastManager.Instance.ShowToast(toast);
        return toast is not null;
    }
}
