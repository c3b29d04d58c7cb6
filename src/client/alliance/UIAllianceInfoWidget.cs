/*
 * Fills one alliance's card or row from either a list entry or full details. The overload for
 * details converts its record to a list entry, runs the overload for entries, and then adds the
 * leader, notice and server. Both store the id that the tap handlers from `CheckBindings` read
 * later. `MarkNeighbour` appends to the language text, so it must follow `SetData`, which writes
 * that text anew, and be called once per fill. The notice is drawn again whenever its translation
 * state changes.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows an alliance, as the card `AllianceCard` or as a row of the alliance list. A template may leave out any text or button.
/// </summary>
public sealed class UIAllianceInfoWidget : UIWidget
{
    /// <summary>
    /// One object serves the widget for its whole life, with the notice in slot 0. `CheckBindings`
    /// subscribes to it once, so refilling must change its text and not replace it.
    /// </summary>
    private readonly TranslateInfo _notice = new();

    private UIAllianceSettingColorItem? _colorItem;
    private UIUserThumbnailWidget? _thumbnailWidget;
    private UIWidgetTranslateBase? _translateWidget;
    private UIORVEKButton? _button,
        _iconButton;
    private Label? _allianceNameText,
        _godPowerText,
        _leaderNameText,
        _memberCountText,
        _languageText,
        _joinTypeText,
        _noticeText,
        _presentLevelText,
        _territoryCountText,
        _serverText;
    private SceneObject? _applicantObject,
        _selectedObject,
        _closedObject;

    // Shown only when the alliance's details are known.
    private List<SceneObject> _detailObjects = [];
    /// <summary>
    /// The handlers read this at the moment of the tap, so a row that is filled again opens the
    /// alliance it shows now.
    /// </summary>
    private long _allianceId;

    /// <summary>Called with the alliance's id when the row is tapped.</summary>
    public Action<long>? Selected { get; set; }

    public void SetData(AllianceDetailData data, int leaderImage)
    {
        var record = data.baseData;
        var listed = new AllianceListingViewData
        {
            allianceId = record.allianceId,
            allianceInitial = record.allianceInitial,
            allianceName = record.allianceName,
            symbol = record.symbol,
            joinType = record.joinType,
            godPower = record.godPower,
            memberCount = record.memberCount,
            maxMemberCount = record.maxMemberCount,
            language = record.language,
        };
        // Must run before the details are set: it hides the detail objects and the server label,
        // which the lines below turn on again.
        SetData(listed, isApplicant: false);
        SetDetailListView(record.notice, leaderImage, record.leaderName);
        _territoryCountText.SetTextSafe(data.territoryCount.ToThousandSeperated());
        _presentLevelText.SetTextSafe(data.presentLevel.ToThousandSeperated());
        _detailObjects.SetActiveSafe(true);
        _serverText.SetTextSafe(WorldUtil.WorldIdToString(record.socialId, withChar: true));
        // The server is shown only for an alliance from a server other than the player's own.
        _serverText.SetActiveSafe(!MyCharacterContextManager.Instance.IsMyServerOriginId(record.socialId));
    }

    /// <summary>Shows an entry of the alliance list. Entries have no leader and no notice: set these with `SetDetailListView`.</summary>
    public void SetData(AllianceListingViewData data, bool isApplicant)
    {
        _allianceId = data.allianceId;
        _colorItem?.SetData(data.symbol.mainColorTId, data.allianceInitial);
        _allianceNameText.SetTextSafe(AllianceUtil.GetShownName(data.allianceInitial, data.allianceName));
        _godPowerText.SetTextSafe(data.godPower.ToThousandSeperated());
        // For example, 12 members of at most 50 show as "12/50".
        _memberCountText.SetTextSafe(KnownTexts.Of($"{data.memberCount}/{data.maxMemberCount}"));
        _languageText?.Text = StringTable.GetLanguageNameString(Enum.GetName(data.language) ?? "");
        _joinTypeText?.Text = AllianceUtil.GetJoinTypeName(data.joinType);
        _closedObject.SetActiveSafe(data.joinType != EAllianceJoinType.Instant);
        _applicantObject.SetActiveSafe(isApplicant);
        // Hides what an earlier fill with full details may have left visible, since a list entry
        // has no values for it.
        _detailObjects.SetActiveSafe(false);
        _serverText.SetActiveSafe(false);
    }

    /// <summary>Says behind the language that this alliance's land is the nearest to the player's city.</summary>
    public void MarkNeighbour() =>
        _languageText?.Text = KnownTexts.Of($"{_languageText.Text} · {StringTable.GetUIString("AllianceList_Neighbour")}");

    public void SetDetailListView(string notice, int profileImageIndex, string leaderName)
    {
        // The null tag leaves the name alone, but still puts it on one line and shows markup as
        // plain text.
        _leaderNameText.SetTextSafe(AllianceUtil.GetShownName(null, leaderName));
        _thumbnailWidget?.UpdateProfileImage(profileImageIndex);
        _notice.SetSourceText(0, notice);
        _translateWidget.SetTranslateInfoSafe(ETranslateCategory.Alliance, _notice);
        // Draws the notice at once, without waiting for a change of the translation state.
        ShowNotice();
    }

    public void SetSelected(bool selected) => _selectedObject.SetActiveSafe(selected);

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _button?.OnClick.Listen(Life, () => Selected?.Invoke(_allianceId));
        _iconButton?.OnClick.Listen(Life, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(_allianceId));
        _notice.TranslateState.Subscribe(Life, _ => ShowNotice());
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Reverses the translations of the whole alliance category, not only this widget's notice.
        // A template without a translate widget leaves them alone.
        if (_translateWidget is not null)
            TranslateInfo.ReverseAllTranslations(ETranslateCategory.Alliance);
    }

    /// <summary>
    /// Slot 0 must match the one that `SetDetailListView` fills. The notice is made literal so that
    /// markup in it has no effect.
    /// </summary>
    private void ShowNotice() => _noticeText.SetTextSafe(Markup.Literal(_notice.GetShownText(0)));
}
