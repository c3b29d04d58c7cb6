/*
 * Shows a ProfileInfo on whichever labels, pictures and objects the template provides, and reacts
 * to taps on the portrait. SetData stores the record and redraws everything; IsMyInfo,
 * ToMailUserInfo and the portrait handler then work from the stored Info. A tap either opens the
 * profile window or, on cards with ShowAllianceTooltip, requests the profile and shows the member
 * menu.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A player's card in a list of members. Its template is `ProfileCard`, which may leave out any of the fields below.</summary>
public class UIProfileInfoWidget : UIWidget
{
    private readonly AssetSlot<Sprite> _civilizationIcon = new();
    private readonly AssetSlot<Sprite> _civilizationSmallIcon = new();

    public UIUserThumbnailWidget? UserTrumbnaWidget;
    public List<Label> NameTexts = [];
    public List<Label> GodPowerTexts = [];
    public Label? KillCountText;
    public Label? CivilNameText;
    public Label? AllianceNameText;
    public Label? AllianceInitialText;
    public Picture? CivilizationIconImage;
    public Picture? CivilizationSmallIconImage;
    public SceneObject? IsOnlineObject;
    public SceneObject? AllianceTooltipTarget;
    public UIORVEKButton? HelpButton;

    /// <summary>Shown on the player's own card only.</summary>
    public List<SceneObject> MyValueObject = [];
    public List<SceneObject> OtherValueObject = [];
    /// <summary>
    /// Counts only on cards without ShowAllianceTooltip; when false, a tap on their portrait does
    /// nothing.
    /// </summary>
    public bool CanOpenProfilePopup;

    /// <summary>
    /// Null until the first SetData; IsMyInfo is false until then.
    /// </summary>
    public ProfileInfo? Info { get; private set; }

    public bool IsMyInfo => Info is not null && MyCharacterContextManager.Instance.IsMyCharacter(Info.CharacterId);

    /// <summary>Shows a player. To change one value: `SetData(card.Info with { IsOnline = true })`.</summary>
    public void SetData(ProfileInfo info)
    {
        // Must be set first: IsMyInfo reads it below, and would otherwise judge the player shown
        // before.
        Info = info;
        foreach (var label in NameTexts)
            label.SetTextSafe(Markup.Literal(info.NickName));
        foreach (var label in GodPowerTexts)
            label.SetTextSafe(info.GodPower.ToThousandSeperated());
        KillCountText.SetTextSafe(info.KillCount.ToThousandSeperated());
        MyValueObject.SetActiveSafe(IsMyInfo);
        OtherValueObject.SetActiveSafe(!IsMyInfo);
        UserTrumbnaWidget.OrNull()?.UpdateProfileImage(info.ProfileImageIndex);
        CivilNameText.SetTextSafe(StringTable.GetCivilizationNameString(Enum.GetName(info.CivilType) ?? ""));
        // A civilization without a table row, or with an empty Icon, leaves both pictures as they
        // are, even if it has a SmallIcon.
        if (DataContext.Tables.CivilizationBasic.GetDataNode(info.CivilType) is { Icon.Length: > 0 } civilization)
        {
            CivilizationIconImage.SetSpriteSafe(_civilizationIcon.Get(civilization.Icon, Life));
            CivilizationSmallIconImage.SetSpriteSafe(_civilizationSmallIcon.Get(civilization.SmallIcon, Life));
        }
        // Without an alliance name this label shows a dash, while the label for the initial turns
        // empty.
        AllianceNameText?.Text = ProfileUtil.AllianceText(info.AllianceName, info.AllianceInitial);
        AllianceInitialText.SetTextSafe(Markup.Literal(info.AllianceInitial ?? ""));
        IsOnlineObject.SetActiveSafe(info.IsOnline);
    }

    /// <summary>
    /// A card that shows nobody gives empty texts and id 0, not null.
    /// </summary>
    [Listed]
    public MailUserInfo ToMailUserInfo() =>
        new()
        {
            name = Info?.NickName ?? "",
            characterId = Info?.CharacterId ?? 0,
            allianceInitial = Info?.AllianceInitial ?? "",
        };

    protected override void CheckBindings()
    {
        base.CheckBindings();
        HelpButton?.OnClick.Listen(Life, static () => UIManager.Instance.OpenPopupAsync("UIAllianceAuthorityPopup"));
        UserTrumbnaWidget?.IconButton?.OnClick.Listen(Life, () => OnPortraitClicked().Forget());
    }

    private async Task OnPortraitClicked()
    {
        // The local copy keeps the tapped player, so that the id can be compared with the current
        // Info after the wait.
        if (Info is not { } info)
            return;
        if (!info.ShowAllianceTooltip)
        {
            if (CanOpenProfilePopup)
                await ScreenShortcuts.OpenProfilePopup(info.CharacterId);
            return;
        }
        // Checked before the request, so a tap on the player's own card costs no message to the
        // server.
        if (IsMyInfo)
        {
            UIToastManager.Instance.ShowToast("AllianceCanNotCheckOwnProfile");
            return;
        }
        // Null for id 0 or when the request does not succeed; then no menu opens.
        var profile = await ProfileUtil.Request(info.CharacterId);
        // The card may show another player by now.
        if (profile is not null && !IsDead && Owner.ActiveInTree && Info.CharacterId == info.CharacterId)
            AllianceManager.ShowMemberTooltip(AllianceTooltipTarget ?? UserTrumbnaWidget!.Owner, profile);
    }
}
