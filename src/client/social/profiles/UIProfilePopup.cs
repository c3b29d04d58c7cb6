/*
 * Fills in the part of a profile that lies beyond the portrait, name, power and kills, and decides
 * what its buttons do. The base class calls `ShowProfile` at the end of its initialization, and
 * only if `SetData` has stored a message before. `ShowProfile` first sets the texts, icons and
 * button states, then `BindButtons` attaches the handlers. Several handlers read those states
 * again at the tap, so a dimmed button answers with a message that gives the reason. What is shown
 * and allowed depends on whether the profile is the player's own, whether its owner is on another
 * server, and whether the player is visiting.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A player's profile, with buttons such as those for a chat or a letter. `ScreenShortcuts.OpenProfilePopup` opens it.</summary>
public sealed class UIProfilePopup : UIProfilePopupBase
{
    private readonly AssetSlot<Sprite> _civilIcon = new();
    private readonly AssetSlot<Sprite> _city = new();
    private UIORVEKButton? _changeProfileImageBtn;
    private UIORVEKButton? _moreInfoButton;
    private UIORVEKButton? _troopsButton;
    private UIORVEKButton? _gameSettingButton;
    private UIORVEKButton? _actionPointIconButton;
    private UIORVEKButton? _changeCivilization;
    private UIORVEKButton? _btnImgKingdomTitleIcon;

    [Required]
    private UIORVEKButton _rankingButton;

    [Required]
    private UIORVEKButton _allianceButton;

    [Required]
    private UIORVEKButton _chatButton;
    private ButtonContentsLockHandler? _sendMailButton;
    private UICurrency? _actionPointCurrency;
    private Label? _allianceNameText;
    private Label? _serverNumberText;
    private Label? _civilnameText;
    private Picture? _civilIconSmallImage;
    private Picture? _cityImage;
    private List<Picture> _imgKingdomTitleIcons = [];

    // The button that leads to another player's city. It shows only when the city's position is known.
    private UIPositionShortcutBase? _home;

    /// <summary>
    /// False until a message is stored, so a missing message is not taken for a player of another
    /// server.
    /// </summary>
    public bool IsOtherServerUser => _profileMessage is not null && !Me.IsMyWorld(_profileMessage.data.socialId);

    private static bool IsVisit => SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;

    private static int RankingTempleLevel => EGeneralSetting.ProfileRankingButtonCondition.GetNodeValue();

    protected override void ShowProfile(ProfileData data)
    {
        _allianceNameText.SetTextSafe(ProfileUtil.AllianceText(data.allianceName, data.allianceInitial));
        _serverNumberText.SetActiveSafe(IsOtherServerUser);
        // Pads the number to four digits: 37 becomes "#0037".
        _serverNumberText.SetTextSafe($"#{data.socialId:D4}");
        // The city is looked up only for another player of the same world. For the player's own
        // profile and for other servers the shortcut gets null.
        _home.OrNull()?.Set(IsMyProfile || IsOtherServerUser ? null : RaidManager.Instance.FindHome(data.characterName));
        ShowCivilization(IsMyProfile ? Me.CurrentCivilizationType : data.civilType);
        // For the player's own profile the local city data comes first, and the effects in the
        // message serve only while there is none.
        ShowTitles(IsMyProfile ? Me.MyCityData?.BuffEffects ?? data.effects : data.effects);
        if (IsMyProfile)
            _actionPointCurrency.OrNull()?.SetResource(Me.GetResourceData(EPointType.ActionPoint), checkMaxChargeCount: false);

        _thumbnailWidget.Interactable = IsMyProfile;
        // While there is no city data, the comparison with null yields false and the button is
        // dimmed.
        _rankingButton.State = StateOf(Me.MyCityData?.TempleLevel >= RankingTempleLevel);
        // An invitation needs an alliance of one's own, a target on the same server and no visit
        // in progress.
        var canInvite = AllianceManager.Instance.IsJoined && !IsOtherServerUser && !IsVisit;
        // For example, a player without an alliance, seen by somebody who has none either, gives a
        // dimmed button. If that player had an alliance, the button would be normal, because there
        // would be something to show.
        _allianceButton.State = StateOf(IsMyProfile || data.allianceId != 0 || canInvite);
        _chatButton.State = StateOf(!IsVisit);
        BindButtons(data);
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.character);
    }

    /// <summary>
    /// Uses `Dimmed` and not `Disable`, since the handlers for ranking, alliance and chat test for
    /// `Dimmed` to explain a refusal.
    /// </summary>
    private static EUIButtonState StateOf(bool isAvailable) => isAvailable ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    private void BindButtons(ProfileData data)
    {
        var ui = UIManager.Instance;
        On(_changeProfileImageBtn, () => ui.OpenPopupAsync("UIProfileListPopup"));
        On(_thumbnailWidget.IconButton, () => ui.OpenPopupAsync("UIProfileListPopup"));
        On(_rankingButton, OnRankingClicked);
        On(_allianceButton, () => OnAllianceClicked(data));
        // The message can't be null here, because the base class returns before `ShowProfile`
        // without one.
        On(_moreInfoButton, () => UIMoreInfoPopup.Open(_profileMessage!));
        On(_troopsButton, () => ui.OpenPopupAsync("UITroopInfoPopup"));
        On(_gameSettingButton, () => ui.OpenPopupAsync("UIGameSettingPopup"));
        On(_chatButton, () => OnChatClicked(data));
        On(_changeCivilization, static () => UISceneManager.Instance.OpenScene("CivilizationChangeScene"));
        On(_btnImgKingdomTitleIcon, () => UITooltipBuffList.Show(_btnImgKingdomTitleIcon!.Owner, data.effects));
        On(_actionPointIconButton, ExplainActionPoints);
        _sendMailButton?.OnButtonClickedWhenContentsUnLocked = _ => UISendMailPopupBase.Open(MailUtil.ToMailUserInfo(data));
    }

    private void ShowCivilization(ECivilizationType type)
    {
        // The name is set before the table lookup, so a type without a row still gets its name,
        // while the two pictures stay as they were.
        _civilnameText.SetTextSafe(StringTable.GetCivilizationNameString(type.ToString()));
        if (DataContext.Tables.CivilizationBasic.GetDataNode(type) is not { } row)
            return;
        _civilIconSmallImage.SetSpriteSafe(_civilIcon.Get(row.SmallIcon, Life));
        _cityImage?.Sprite = _city.Get(row.VillageImgPath, Life);
    }

    private void ShowTitles(long effects)
    {
        var titles = BuffManager.GetKingdomTitleBuffDatas(effects).ToList();
        _btnImgKingdomTitleIcon.SetActiveSafe(titles.Count > 0);
        // Runs over the slots, not the titles. With two titles and three slots, the third slot is
        // hidden; titles beyond the last slot are not shown.
        foreach (var (i, slot) in _imgKingdomTitleIcons.Index())
        {
            slot.SetActiveSafe(i < titles.Count);
            if (i < titles.Count)
                slot.Sprite = Assets.Get<Sprite>($"icons/{titles[i].BuffIcon}").EndWith(_disposables).Value;
        }
    }

    private void OnRankingClicked()
    {
        // The visit is tested before the button's state, so a visitor whose temple is also too low
        // is told about the visit.
        if (IsVisit)
            UIToastManager.Instance.ShowToast("FailedWorldVisitRanking");
        else if (_rankingButton.State == EUIButtonState.Dimmed)
            UIToastManager.Instance.ShowToastFormat("Ranking_NoticeTempleLevelCondition", RankingTempleLevel);
        else
            UIRankingPopup.Open().Forget();
    }

    private void OnChatClicked(ProfileData data)
    {
        if (_chatButton.State == EUIButtonState.Dimmed)
        {
            UIToastManager.Instance.ShowToast("FailedWorldVisitChat");
            return;
        }
        // The profile is closed before the chat is opened.
        Close();
        ChatManager.Instance.OpenPersonalChat(data.ToChatUserInfo());
    }

    private void OnAllianceClicked(ProfileData data)
    {
        // Goes first: while the alliance feature is locked, none of the cases below is reached,
        // whatever the button's state.
        if (ContentsManager.Instance.TellLock(EContentsType.Alliance))
            return;
        if (_allianceButton.State == EUIButtonState.Dimmed)
        {
            UIToastManager.Instance.ShowToast(IsOtherServerUser ? "FailedDifferentServerUserAllianceNone" : "Failed_InviteAllianceError");
            return;
        }
        // Without an alliance, the player's own profile leads to the startup window. The profile
        // stays open behind it, as it does after an invitation; only the alliance windows close
        // it.
        if (IsMyProfile && !AllianceManager.Instance.IsJoined)
        {
            UIManager.Instance.OpenPopupAsync("UIAllianceStartupPopup");
            return;
        }
        // In another player's profile, an id of 0 gets this far only if an invitation was possible
        // when the profile was shown, as the button would be dimmed otherwise.
        if (data.allianceId == 0)
        {
            AllianceManager.Instance.InviteAlliance(data.characterId);
            return;
        }
        // A guest's requests for the player's own alliance are not sent, but the window that shows any alliance works.
        if (AllianceManager.IsMyAlliance(data.allianceId) && !IsVisit)
            AllianceManager.Instance.OpenAllianceMainPopup().Forget();
        else
            AllianceManager.Instance.OpenOtherAllianceInfoPopup(data.socialId, data.allianceId);
        Close();
    }

    private void ExplainActionPoints()
    {
        var bonus = StatManager.Instance.GetStatFloatValue("ActionPoint_PointAutoChargeCountBonus");
        // Milliseconds are turned into whole seconds, rounded up: 90500 gives 90.5 and then 91.
        // The division by a float keeps the fraction for `Ceiling`. Without resource data the
        // result is 0.
        var seconds = Math.Ceiling(Me.GetResourceData(EPointType.ActionPoint)?.GetChargeIntervalMS() / 1000f ?? 0);
        // The middle line is null when no charge interval is known. `OfType` drops it before the
        // join, so no empty paragraph is left in the tooltip.
        string?[] lines =
        [
            StringTable.GetUIString("Tooltip_UIProfilePopup_ActionPoinInfo_Desc_01"),
            seconds > 0 ? StringUtil.FormatUI("Tooltip_UIProfilePopup_ActionPoinInfo_Desc_02", seconds, bonus) : null,
            StringTable.GetUIString("Tooltip_UIProfilePopup_ActionPoinInfo_Desc_03"),
        ];
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "Tooltip_UIProfilePopup_ActionPoinInfo",
            _actionPointIconButton?.Owner,
            tooltip => tooltip.SetText(string.Join("\n\n", lines.OfType<string>()))
        );
    }
}
