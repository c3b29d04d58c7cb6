/*
 * Founds an alliance or edits the present one, with _settingType deciding which. HandleInitialize
 * copies the values into fields, from a blank AllianceInfo or from Alliance.Info, and the child
 * windows write back to those fields through Change, which redraws. When founding, Create sends
 * the values together, after OnCreateClicked has checked them and passed it to Spend; the window
 * then closes through the alliance's change event and not through the reply. When editing,
 * OnApplyClicked compares notice and join type with _before and sends what differs.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window that founds an alliance or edits the player's. When it edits, tag, name, colour and language have windows of their own, which
/// save at once; notice and join type are saved by the Apply button.
/// </summary>
public sealed class UIAllianceSettingPopup : UIAlliancePopupBase
{
    public enum ESettingType
    {
        Create,
        Setting,
    }

    [Required]
    private UIAllianceSettingColorItem _settingColorItem;

    [Required]
    private TextField _noticeInputField;

    [Required]
    private UICostButtonWidget _costBtn;
    private Label? _nameText,
        _initialText,
        _joinTypeText,
        _changeLanguageTxt;
    private UIORVEKButton? _changeColorBtn,
        _initialBtn,
        _nameBtn,
        _joinTypeBtn,
        _changeLanguageBtn,
        _applyBtn;

    private ESettingType _settingType;
    private string _initial = "",
        _name = "";
    private int _allianceColor;
    private EAllianceJoinType _joinType;

    // Notice and join type when the window opened. Only what the player has changed is sent, since others may have changed the rest
    // meanwhile.
    private (string Notice, EAllianceJoinType JoinType) _before;
    private ELanguageType _tempLanguage;

    // True from the request to found the alliance until its reply.
    private bool _isFounding;

    private bool IsCreating => _settingType == ESettingType.Create;
    /// <summary>
    /// Both are needed to found an alliance, and spaces alone count as empty.
    /// </summary>
    private bool HasNames => !string.IsNullOrWhiteSpace(_initial) && !string.IsNullOrWhiteSpace(_name);

    public static Task<UIAllianceSettingPopup?> Open(ESettingType type) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceSettingPopup>(
            type == ESettingType.Create ? "UIAllianceCreatePopup" : "UIAllianceSettingPopup",
            popup => popup._settingType = type
        );

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var info = IsCreating ? new AllianceInfo() : Alliance.Info;
        var colours = UIAllianceSettingCustomizePopup.Colours;
        (_initial, _name, _joinType, _tempLanguage) = (info.Initial, info.Name, info.JoinType, info.LanguageType);
        _before = (info.Notice, info.JoinType);
        // A new alliance starts with a colour drawn from the list, which therefore must not be
        // empty.
        _allianceColor = IsCreating ? colours[Chance.Below(colours.Count)] : info.Symbol.mainColorTId;
        _noticeInputField.Limit = EAllianceSetting.AllianceNoticeMax.GetNodeValue();
        _noticeInputField.SetQuietly(info.Notice);
        _costBtn.SetActiveSafe(IsCreating);
        _applyBtn.SetActiveSafe(!IsCreating);
        ShowPrice(_costBtn, DataContext.Tables.AllianceSetting.CreateCostNode);

        _settingColorItem.OnClickedColor = OnClickedChangeColor;
        OnClick(_changeColorBtn, OnClickedChangeColor);
        // The third argument is isPaid: while founding, the child window just returns the text,
        // and while editing it charges for the change.
        OnClick(
            _initialBtn,
            () => UIAllianceChangePopup.Open(UIAllianceChangePopup.EType.Initial, _initial, !IsCreating, text => Change(ref _initial, text))
        );
        OnClick(
            _nameBtn,
            () => UIAllianceChangePopup.Open(UIAllianceChangePopup.EType.Name, _name, !IsCreating, text => Change(ref _name, text))
        );
        // Any type other than Instant turns into Instant. The choice stays in this window until
        // Create or Apply sends it.
        OnClick(
            _joinTypeBtn,
            () => Change(ref _joinType, _joinType == EAllianceJoinType.Instant ? EAllianceJoinType.Approval : EAllianceJoinType.Instant)
        );
        OnClick(_changeLanguageBtn, OnChnageLanguageClicked);
        OnClick(_costBtn.Button, OnCreateClicked);
        OnClick(_applyBtn, OnApplyClicked);
        // The handler closes the window, so an edit window does not listen: a change made by
        // another member would otherwise end the player's typing.
        if (IsCreating)
            Alliance.OnChangeEvent.Listen(_disposables, OnUpdateAllianceData);
        Refresh();
    }

    /// <summary>
    /// Takes the field by reference, so that one method serves text, colour, join type and
    /// language. The value is stored even when the window has closed, as a child window may report
    /// late, but a closed window is not redrawn.
    /// </summary>
    private void Change<T>(ref T choice, T value)
    {
        choice = value;
        if (IsStillOpen)
            Refresh();
    }

    private void Refresh()
    {
        _settingColorItem.SetData(_allianceColor, _initial);
        _initialText.SetTextSafe(_initial.Length > 0 ? Markup.Literal(_initial) : "-");
        _nameText.SetTextSafe(_name.Length > 0 ? Markup.Literal(_name) : "-");
        _joinTypeText.SetTextSafe(AllianceUtil.GetJoinTypeName(_joinType));
        _changeLanguageTxt.SetTextSafe(StringTable.GetLanguageNameString(_tempLanguage.ToString()));
        _costBtn.Button.State = StateOf(HasNames);
    }

    private void OnClickedChangeColor() =>
        UIAllianceSettingCustomizePopup.Open(_allianceColor, _initial, !IsCreating, colour => Change(ref _allianceColor, colour));

    private void OnChnageLanguageClicked() =>
        UIManager.Instance.OpenPopupAsync<UILanguageSettingPopup>(
            "UILanguageSettingPopup",
            popup =>
            {
                popup.ChangeLanguagePopupType = IsCreating
                    ? UILanguageSettingPopup.EChangeLanguagePopupType.CreateAlliance
                    : UILanguageSettingPopup.EChangeLanguagePopupType.ChangeAlliance;
                popup.OverrideDesc = StringUtil.FormatUI("AllianceLanguage_About");
                popup.SelectAllianceLanguage = _tempLanguage;
                popup.OnUpdate = language => Change(ref _tempLanguage, language);
            }
        );

    // The field counts visible characters, but the server counts UTF-16 units, of which an emoji has several.
    private bool IsNoticeTooLong => _noticeInputField.Text.Length > EAllianceSetting.AllianceNoticeMax.GetNodeValue();

    private void OnCreateClicked()
    {
        if (!HasNames)
            UIManager.Instance.ShowClientError("FailedAllianceRequireInfo");
        else if (IsNoticeTooLong)
            UIManager.Instance.ShowServerError(EResultCS.FailedInvalidAllianceNotice);
        else
            Spend(DataContext.Tables.AllianceSetting.CreateCostNode, Create);
    }

    private async Task Create()
    {
        // Set before the request, because the change event can arrive while the reply is still
        // awaited, and OnUpdateAllianceData must then know that the player founded the alliance.
        _isFounding = true;
        var reply = await Alliance.RequestAllianceCreate(
            _initial,
            _name,
            new AllianceSymbol { mainColorTId = _allianceColor },
            _joinType,
            _tempLanguage,
            _noticeInputField.Text
        );
        // When no reply came, the alliance may still have been founded.
        _isFounding = reply is null;
    }

    private void OnUpdateAllianceData()
    {
        Close();
        // The flag tells the player's own founding from an acceptance elsewhere: the first goes
        // directly to the main window, the second is announced with the alliance's name.
        if (_isFounding)
        {
            Alliance.OpenAllianceMainPopup().Forget();
            return;
        }
        // Another alliance has accepted the player meanwhile. This also closes the windows for tag, name and colour.
        UIManager.Instance.CloseAllianceUI();
        UIManager.Instance.Ask(
            "UIAllianceAcceptedPopup",
            static () => Alliance.OpenAllianceMainPopup().Forget(),
            AllianceUtil.GetShownName(Alliance.Info.Initial, Alliance.Info.Name)
        );
    }

    private async Task OnApplyClicked()
    {
        // The right is tested at the click, since it may have changed while the window was open.
        // Without it the window closes, whereas a notice that is too long leaves it open to be
        // shortened.
        if (!Alliance.May(EAllianceAuthority.AllianceProfileEdit))
        {
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceAuthorityCheckAllianceProfileEdit);
            Close();
            return;
        }
        if (IsNoticeTooLong)
        {
            UIManager.Instance.ShowServerError(EResultCS.FailedInvalidAllianceNotice);
            return;
        }
        // Stays true when nothing has changed, so Apply then just closes the window.
        var isApplied = true;
        if (_noticeInputField.Text != _before.Notice)
            isApplied &= (await Alliance.RequestModifyNotice(_noticeInputField.Text))?.result == EResultCS.Success;
        // A refused notice does not hold back the join type, but closing the window during the
        // first request does.
        if (_joinType != _before.JoinType && IsStillOpen)
            isApplied &= (await Alliance.RequestModifyJoinType(_joinType))?.result == EResultCS.Success;
        // One refusal keeps the window open. _before is not moved forward, so the next Apply again
        // sends each value that differs from the opening, even one already saved.
        if (isApplied && IsStillOpen)
            Close();
    }
}
