/*
 * Lets the player search the alliances, look at one and join or apply to it. `_all` holds what the
 * server sent, `_list` the rows on show, and `_selected` the one picked from them. `Open` passes
 * the listing to `SetData`, and `HandleInitialize` builds the first view from it. New lists go
 * through `ShowList`, which selects the first entry, and `Select` then fetches that alliance's
 * notice. Replies can come after the window has closed, so the code checks `IsStillOpen` before it
 * touches the view again.
 */
namespace Verdanth;

/// <summary>The window with the kingdom's alliances, in which the player can search, look at and join them.</summary>
public sealed class UIAllianceListPopup : UIAlliancePopupBase
{
    [Required]
    private UIScrollListView _allianceItemList;

    [Required]
    private UIAllianceInfoWidget _selectedAlliance;

    [Required]
    private TextField _inputField;
    private Label? _errorText;
    private UIORVEKButton? _joinButton,
        _viewButton,
        _applicantButton,
        _joinCancelButton,
        _searchButton;

    private List<AllianceListingViewData> _all = [],
        _list = [];
    private List<long> _applicantList = [];
    private AllianceListingViewData? _selected;
    /// <summary>
    /// Starts at the default of `DateTime`, the year 1, so the first legal search counts as long
    /// after the last one and fetches the list.
    /// </summary>
    private DateTime _searchTime;
    private bool _wasJoined;

    /// <summary>Returns null when no reply came or the window did not open.</summary>
    public static async Task<UIAllianceListPopup?> Open()
    {
        if (
            await UIManager.Instance.AskBeforeOpening("UIAllianceListPopup", () => Alliance.RequestAllianceListingViewDatas())
            is not { } listing
        )
            return null;
        return await UIManager.Instance.OpenPopupAsync<UIAllianceListPopup>("UIAllianceListPopup", popup => popup.SetData(listing));
    }

    /// <summary>
    /// Both lists are copied, because this window later removes alliances and adds or removes
    /// applications in them.
    /// </summary>
    public void SetData(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST data) =>
        (_all, _applicantList) = ([.. data.datas], [.. data.applicantAllianceIds]);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _wasJoined = Alliance.IsJoined;
        Alliance.OnChangeEvent.Listen(_disposables, () => OnUpdateAllianceData().Forget());
        OnClick(_joinButton, OnJoinClicked);
        OnClick(_applicantButton, OnJoinClicked);
        OnClick(_joinCancelButton, OnJoinCancelClicked);
        // This and the join handlers need a selected alliance; `UpdateButtonView` hides their
        // buttons while there is none.
        OnClick(_viewButton, () => Alliance.OpenOtherAllianceInfoPopup(_selected!.allianceId));
        OnClick(_searchButton, OnSearchClicked);
        _inputField.Submitted.Listen(_disposables, _ => OnSearchClicked().Forget());
        ShowList(AllianceSearch.Recommend(_all), "AllianceList_Empty");
    }

    private void ShowList(List<AllianceListingViewData> list, [RowOf("StringUI")] string whenEmpty)
    {
        (_list, _selected) = (list, null);
        _errorText.SetTextSafe(list.Count == 0 ? StringUtil.FormatUI(whenEmpty) : "");
        _selectedAlliance.SetActiveSafe(list.Count > 0);
        Action<long> select = Select;
        // The search goes through the field objects, so it runs once for each list and not for
        // each row.
        var neighbour = AllianceSearch.FindNeighbour();
        _allianceItemList.Show<UIAllianceInfoWidget, AllianceListingViewData>(
            list,
            (row, entry) =>
            {
                // The row reads `_applicantList` and `_selected` at the time it is filled, so a
                // refill shows a changed selection or application.
                row.SetData(entry, _applicantList.Contains(entry.allianceId));
                if (entry.allianceId == neighbour)
                    row.MarkNeighbour();
                row.SetSelected(entry == _selected);
                row.Selected = select;
            }
        );
        Select(list.FirstOrDefault()?.allianceId ?? 0);
        // On an empty list, `Select` finds no entry and returns before it updates the buttons, so
        // they are hidden here.
        UpdateButtonView();
    }

    private void Select(long allianceId)
    {
        // A tap on the row that is already selected ends here and does not request the notice
        // again.
        if (_list.Find(one => one.allianceId == allianceId) is not { } entry || entry == _selected)
            return;
        _selected = entry;
        _selectedAlliance.SetData(entry, isApplicant: false);
        // Clears the notice and leader of the alliance shown before, which would otherwise stand
        // beside the new one until the reply comes.
        _selectedAlliance.SetDetailListView("", 0, "");
        UpdateButtonView();
        RequestAllianceNotice(entry).Forget();
    }

    private async Task RequestAllianceNotice(AllianceListingViewData entry)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST>(
            new CS_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST { allianceId = entry.allianceId },
            waitForPrevPacketResponse: true
        );
        // When the player picks A and then B, the reply for A finds B selected and is dropped.
        if (reply is null || !IsStillOpen || entry != _selected)
            return;
        if (reply.result == EResultCS.Success)
        {
            _selectedAlliance.SetDetailListView(reply.notice, reply.leaderCharacterImage, reply.leaderName);
            return;
        }
        // A refused request takes the alliance out of `_all` as well, so later searches in the
        // same data do not bring it back. `ShowList` then selects the first one left and requests
        // its notice in turn.
        _all.Remove(entry);
        ShowList(_list.FindAll(one => one != entry), "AllianceList_Empty");
    }

    private void UpdateButtonView()
    {
        // At most one of the three join buttons shows: join for an instant alliance, otherwise
        // apply or cancel, depending on `_applicantList`. A player with an alliance sees none of
        // them.
        var canJoin = _selected is not null && !Alliance.IsJoined;
        var isOpen = _selected?.joinType == EAllianceJoinType.Instant;
        var hasApplied = _applicantList.Contains(_selected?.allianceId ?? 0);
        _viewButton.SetActiveSafe(_selected is not null);
        _joinButton.SetActiveSafe(canJoin && isOpen);
        _applicantButton.SetActiveSafe(canJoin && !isOpen && !hasApplied);
        _joinCancelButton.SetActiveSafe(canJoin && !isOpen && hasApplied);
        _allianceItemList.Refill();
    }

    private async Task OnJoinClicked()
    {
        // Kept in a local, because the selection can change during the request and the application
        // must be noted for the alliance that was asked.
        var entry = _selected!;
        var reply = await Alliance.RequestJoin(entry.allianceId, entry.joinType);
        if (reply?.result != EResultCS.Success || entry.joinType == EAllianceJoinType.Instant)
            return;
        Toast("SuccessAllianceApply");
        _applicantList.Add(entry.allianceId);
        if (IsStillOpen)
            UpdateButtonView();
    }

    private async Task OnJoinCancelClicked()
    {
        var id = _selected!.allianceId;
        var reply = await Alliance.ReqeustApplicantCancel(id);
        // `FailedAllianceNotExistsApplicant` means that an officer has rejected the application meanwhile, so it is gone in this case, too.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAllianceNotExistsApplicant) || !IsStillOpen)
            return;
        _applicantList.Remove(id);
        UpdateButtonView();
    }

    private async Task OnSearchClicked()
    {
        var text = _inputField.Text.Trim();
        if (text.Length == 0)
        {
            // An empty search lists all alliances, including full ones, which the first view
            // leaves out, and without its limit on their number.
            ShowList([.. _all.OrderByDescending(static one => one.godPower)], "AllianceSearchNoResult");
            return;
        }
        if (!AllianceSearch.IsLegal(text))
        {
            ShowList([], "AllianceSearchIllegalQuery");
            return;
        }
        // Soon after the last search, the list is not fetched again.
        if ((TimeUtil.Now - _searchTime).TotalSeconds > AllianceResource.Instance.AllianceListResearchDelay)
        {
            // Set before the wait, so a second search during the fetch does not start another.
            // When no listing comes, the search goes on in the old data.
            _searchTime = TimeUtil.Now;
            if (await Alliance.RequestAllianceListingViewDatas() is { } listing)
                SetData(listing);
        }
        if (IsStillOpen)
            ShowList(AllianceSearch.Find(_all, text), "AllianceSearchNoResult");
    }

    private async Task OnUpdateAllianceData()
    {
        // The event can also come without a change of membership; only joining or leaving goes
        // further.
        if (_wasJoined == Alliance.IsJoined)
            return;
        _wasJoined = Alliance.IsJoined;
        UpdateButtonView();
        // The window closes only once the main window has opened. If that fails, it stays, with
        // its join buttons hidden.
        if (_wasJoined && await Alliance.OpenAllianceMainPopup() is not null && IsStillOpen)
            Close();
    }
}
