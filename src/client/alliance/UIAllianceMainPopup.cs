/*
 * Wires the alliance's main window to the shared `Alliance` state and to the windows behind its
 * buttons. HandleInitialize registers the listeners, shows page 0 and fills the window once; from
 * then on UpdateProperty runs whenever the alliance or a member changes, and a click on a tab runs
 * ShowPage. Both paths end in UpdateMembers, which fills the list only while it is visible. Rights
 * come from `Alliance.May`, which decides how the buttons look.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The main window for an alliance's members: the alliance's card, the member list, and buttons to all other alliance windows. Open it with
/// `AllianceManager.OpenAllianceMainPopup`.
/// </summary>
public sealed class UIAllianceMainPopup : UIAlliancePopupBase
{
    /// <summary>
    /// The tab index that shows the member list. ShowPage treats any other index as the home page.
    /// </summary>
    private const int MembersTab = 1;

    [Required]
    private UIAllianceInfoWidget _mainInfoWidget;

    [Required]
    private UIAllianceMemberListWidget _memberListWidget;

    [Required]
    private UITab _tab;
    private SceneObject? _homePage;
    private UIORVEKButton? _memberHelpButton,
        _rallyButton,
        _occupationButton,
        _territoryButton,
        _supportButton,
        _currencyButton,
        _researchButton,
        _presentButton,
        _shopButton,
        _settingButton,
        _allianceListButton,
        _rankButton,
        _evaluationButton,
        _quitButton,
        _disbandButton,
        _sendMailButton;

    /// <summary>Switches to the tab with the member list.</summary>
    public void OnTabAliianceList() => _tab.ForceToggleOnWithNotify(MembersTab);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnChangeEvent.Listen(_disposables, UpdateProperty);
        Alliance.OnChangeMemberEvent.Listen(_disposables, _ => UpdateProperty());
        _tab.OnTabItemClick.Listen(_disposables, ShowPage);
        OnClick(_memberHelpButton, OnAllianceMemberInfoClicked);
        OnClick(_rallyButton, () => RallyManager.Instance.OpenRallyPopup());
        OnClick(_occupationButton, () => UIAllianceOccupiedBuildingPopup.Open().Forget());
        OnClick(_territoryButton, () => UIAllianceTerritoryPopup.Open().Forget());
        OnClick(_supportButton, UIAllianceSupportPopup.Open);
        OnClick(_currencyButton, UIAllianceStoragePopup.Open);
        OnClick(_researchButton, UIAllianceResearchTreePopup.Open);
        OnClick(_presentButton, UIAllianceGiftPopup.Open);
        OnClick(_shopButton, Alliance.OpenAllianceStorePopup);
        OnClick(_settingButton, OnSettingClicked);
        OnClick(_allianceListButton, UIAllianceListPopup.Open);
        OnClick(_rankButton, UIAllianceRankingPopup.Open);
        OnClick(_evaluationButton, UIAllianceApplicantListPopup.Open);
        OnClick(_quitButton, OnQuitClicked);
        OnClick(_disbandButton, OnDisbandClicked);
        OnClick(_sendMailButton, OnSendMailClicked);
        // Page 0 is not MembersTab, so the member list starts hidden, and UpdateProperty then
        // skips it. It gets its data on the first switch to its tab.
        ShowPage(0);
        UpdateProperty();
        ContentsManager.Instance.DelReddot(EContentsType.Alliance);
    }

    /// <summary>
    /// The widgets must be switched before UpdateMembers runs, since that method reads whether the
    /// list is active. In the reverse order, a list that just became visible would keep its old
    /// content.
    /// </summary>
    private void ShowPage(int tab)
    {
        _homePage.SetActiveSafe(tab != MembersTab);
        _memberListWidget.SetActiveSafe(tab == MembersTab);
        UpdateMembers();
    }

    // Updates the member list, unless it is hidden behind the other tab.
    private void UpdateMembers()
    {
        if (_memberListWidget.Owner.Active && Alliance.Info.Data is { } data)
            _memberListWidget.SetData(Alliance.Info.MemberList, data.baseData);
    }

    /// <summary>
    /// Leaves the window as it was while the player's own data or the alliance's data is missing. A
    /// leader who is not found among the members gives image 0.
    /// </summary>
    private void UpdateProperty()
    {
        var info = Alliance.Info;
        if (Alliance.MyData is null || info.Data is not { } data)
            return;
        _mainInfoWidget.SetData(data, info.GetMember(data.baseData.leaderId)?.characterImage ?? 0);
        UpdateMembers();
        // Without the right, settings and mail are only dimmed, and their click handlers check the
        // right again to tell the player why nothing opens. Disband and quit disappear instead.
        _settingButton.SetStateSafe(StateOf(Alliance.May(EAllianceAuthority.AllianceProfileEdit)));
        _sendMailButton.SetStateSafe(StateOf(Alliance.May(EAllianceAuthority.AllianceMailSend)));
        _disbandButton.SetActiveSafe(Alliance.May(EAllianceAuthority.AllianceDisband));
        _quitButton.SetActiveSafe(Alliance.May(EAllianceAuthority.AllianceQuit));
    }

    /// <summary>
    /// Explains the member limit as a sum of base seats, research, forts and flags. The building
    /// list is awaited first, because the fort and flag parts count finished buildings. The window
    /// may close during that wait, and then there is no button left to attach the tooltip to.
    /// </summary>
    private async Task OnAllianceMemberInfoClicked()
    {
        await Alliance.RequestAllianceBuildingList();
        if (!IsStillOpen)
            return;
        var types = DataContext.Tables.AllianceBuildingType;
        var perFort = types.GetDataNode(EAllianceBuildingType.AllianceFort)?.AddMemberLimitCount ?? 0;
        var perFlag = types.GetDataNode(EAllianceBuildingType.AllianceFlag)?.AddMemberLimitCount ?? 0;
        var seats = EAllianceSetting.AllianceMemberLimitBase.GetNodeValue();
        var ofResearch = StatManager.Instance.GetStatIntValue("AllianceMemberLimit_Up");
        // The cast drops fractions, so only whole seats count: at 0.5 seats per flag, five flags
        // give 2.5 and thus 2. Both kinds of flag are added before the cast, so one of each still
        // gives a full seat, where separate casts would give none.
        var ofForts = (int)(perFort * Finished(EAllianceBuildingType.AllianceFort));
        var ofFlags = (int)(perFlag * (Finished(EAllianceBuildingType.AllianceFlag) + Finished(EAllianceBuildingType.AllianceFlagSvS)));
        // How many flags it takes to gain one seat, rounded up: 0.3 seats per flag gives 3.33 and
        // so 4 flags. When flags add nothing, 0 is shown and the division by zero is avoided.
        var flagsForSeat = perFlag > 0 ? (int)MathF.Ceiling(1 / perFlag) : 0;
        var text = StringUtil.FormatUI(
            "AllianceMain_AllianceMemberHelp",
            seats + ofResearch + ofForts + ofFlags,
            seats,
            ofResearch,
            ofForts,
            ofFlags,
            flagsForSeat
        );
        // The button cannot be null here, since OnClick registers this handler only on a button
        // that exists.
        UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_AllianceMemberHelp", _memberHelpButton!.Owner, tooltip => tooltip.SetText(text));

        static int Finished(EAllianceBuildingType type) => Alliance.GetConstructCompleteBuildingsCount(type);
    }

    private static void OnSettingClicked()
    {
        if (Alliance.May(EAllianceAuthority.AllianceProfileEdit))
            UIAllianceSettingPopup.Open(UIAllianceSettingPopup.ESettingType.Setting).Forget();
        else
            UIManager.Instance.ShowClientError("FailedAllianceRank5Only");
    }

    private static void OnQuitClicked() => UIManager.Instance.Ask("UIAllianceQuitPopup", static () => Alliance.RequestQuit().Forget());

    private static void OnDisbandClicked() =>
        UIManager.Instance.OpenPopupAsync<UITextComparePopup>(
            "UIAllianceDisbandPopup",
            static popup =>
            {
                // The keyword is set before the button events are subscribed, and the disband
                // request leaves only from the popup's event, not from the click that opened it.
                popup.TargetString = StringUtil.FormatUI("AllianceDisband_Keyword");
                popup.SubscribeButtonEvents(static _ => Alliance.RequestDisband().Forget());
            }
        );

    private static void OnSendMailClicked()
    {
        if (Alliance.May(EAllianceAuthority.AllianceMailSend))
            UISendMailPopupBase.OpenToAll(UISendMailPopupBase.EOpenReason.Alliance);
        else
            MailManager.ShowAllianceMailRankToast();
    }
}
