/*
 * Takes a typed tag or name through a check to a confirmation. GetCheckType derives the whole
 * state from the field, _asked and _result, and Refresh turns it into the warning, the counter and
 * the button states. A check sets _asked, waits for the server and stores the verdict in _result,
 * while each edit clears that verdict, so a confirmed text is one the server has approved.
 * Confirming then either goes through Spend and Modify or straight to Finish, which hands the text
 * to the caller.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window in which an alliance's tag or name is typed. It can be confirmed once the server has found it valid and free.
/// </summary>
public sealed class UIAllianceChangePopup : UIAlliancePopupBase
{
    public enum EType
    {
        Name,
        Initial,
    }

    /// <summary>
    /// The member names are part of the text keys that Refresh builds for its warnings, so a
    /// renamed member needs its text key renamed too.
    /// </summary>
    public enum ECheckType
    {
        Empty,
        Equal,
        IllegalCharacter,
        StartSpace,
        IllegalLength,
        EndSpace,
        NeedValidation,
        CheckInProgress,
        AlreadyInUse,
        Available,
    }

    [Required]
    private TextField _inputField;

    [Required]
    private UICostButtonWidget _okCostBtn;
    private Label? _errorString,
        _inputableString;
    private UIORVEKButton? _okBtn,
        _checkBtn;
    private SceneObject? _availableObj;

    private EType _type;
    private string _defaultString = "";
    private bool _useCostChecker;
    private Action<string>? _changed;

    // The text that the server is checking now; null when there is none.
    private string? _asked;

    // The server's verdict on the text in the field; null until the text is checked.
    private EResultCS? _result;

    private bool IsInitial => _type == EType.Initial;
    private int MinTextCount => (IsInitial ? EAllianceSetting.AllianceInitialMin : EAllianceSetting.AllianceNameMin).GetNodeValue();
    private int MaxTextCount => (IsInitial ? EAllianceSetting.AllianceInitialMax : EAllianceSetting.AllianceNameMax).GetNodeValue();
    private IStuff Price =>
        IsInitial ? DataContext.Tables.AllianceSetting.InitialChangeCostNode : DataContext.Tables.AllianceSetting.NameChangeCostNode;

    /// <summary>
    /// Opens the window. With `isPaid` the alliance gets the new name or tag, for a price. Otherwise the text is only passed to `changed`.
    /// </summary>
    public static void Open(EType type, string text, bool isPaid, Action<string> changed) =>
        UIManager.Instance.OpenPopupAsync<UIAllianceChangePopup>(
            type == EType.Initial ? "UIAllianceInitialChangePopup" : "UIAllianceNameChangePopup",
            popup => (popup._type, popup._defaultString, popup._useCostChecker, popup._changed) = (type, text, isPaid, changed)
        );

    /// <summary>
    /// The first rule that applies wins, so the order decides which warning is seen: a text that
    /// starts with a space and is also too short is reported as StartSpace. NeedValidation comes
    /// last, so a text that breaks a local rule is not sent to the server.
    /// </summary>
    public ECheckType GetCheckType()
    {
        var text = _inputField.Text;
        if (string.IsNullOrWhiteSpace(text))
            return ECheckType.Empty;
        if (text == _defaultString)
            return ECheckType.Equal;
        // The && binds tighter than the ||, so the letter test is for tags alone, while a refusal
        // by the server counts for both.
        if (
            IsInitial && !text.All(DataCenter.CustomLoader.AllianceSettingCustomLoader.IsTagLetter)
            || _result is EResultCS.FailedInvalidAllianceInitial or EResultCS.FailedInvalidAllianceName
        )
            return ECheckType.IllegalCharacter;
        // `AllianceFeature.CheckName` in the realm refuses spaces at the same places.
        if (text.StartsWith(' '))
            return ECheckType.StartSpace;
        if (text.Length < MinTextCount || text.Length > MaxTextCount)
            return ECheckType.IllegalLength;
        if (text.EndsWith(' '))
            return ECheckType.EndSpace;
        // A running check goes before any verdict. Verdicts not named here, and none at all, end
        // in NeedValidation, so the player can ask again.
        return _result switch
        {
            _ when _asked is not null => ECheckType.CheckInProgress,
            EResultCS.Success => ECheckType.Available,
            EResultCS.FailedAllianceInitialDuplicated or EResultCS.FailedAllianceNameDuplicated => ECheckType.AlreadyInUse,
            _ => ECheckType.NeedValidation,
        };
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _inputField.Limit = MaxTextCount;
        _inputField.SetQuietly(_defaultString);
        _inputField.HasFocus = true;
        _inputField.Changed.Listen(
            _disposables,
            _ =>
            {
                _result = null;
                Refresh();
            }
        );
        _inputField.Submitted.Listen(_disposables, _ => OnCheckClicked().Forget());
        _okBtn.SetActiveSafe(!_useCostChecker);
        _okCostBtn.SetActiveSafe(_useCostChecker);
        ShowPrice(_okCostBtn, Price);
        OnClick(_checkBtn, OnCheckClicked);
        OnClick(_okBtn, OnConfirmClicked);
        OnClick(_okCostBtn.Button, OnConfirmClicked);
        Refresh();
    }

    private void Refresh()
    {
        var check = GetCheckType();
        var hasWarning = check is not (ECheckType.Empty or ECheckType.Equal or ECheckType.Available);
        _errorString.SetTextSafe(
            hasWarning ? StringUtil.SafeFormat(StringTable.GetUIString($"AllianceSetting_Warning_{check}"), MinTextCount, MaxTextCount) : ""
        );
        // With a maximum of 10, a text of 7 leaves 3, and one of 12 gives 0 instead of -2.
        _inputableString.SetTextSafe(StringUtil.FormatUI("AllianceSetting_Length", Math.Max(0, MaxTextCount - _inputField.Text.Length)));
        _availableObj.SetActiveSafe(check == ECheckType.Available);
        _okBtn.SetStateSafe(StateOf(check == ECheckType.Available));
        _okCostBtn.Button.State = StateOf(check == ECheckType.Available);
        _checkBtn.SetStateSafe(StateOf(check == ECheckType.NeedValidation));
    }

    private async Task OnCheckClicked()
    {
        // A submit from the field comes here without regard to the button's state, and this test
        // stops a second request while one is running.
        if (GetCheckType() != ECheckType.NeedValidation)
            return;
        _asked = _inputField.Text;
        Refresh();
        var result = IsInitial ? (await Alliance.RequestInitialCheck(_asked))?.result : (await Alliance.RequestNameCheck(_asked))?.result;
        if (!IsStillOpen)
            return;
        // The alliance server is down, so the text was not checked.
        if (result == EResultCS.FailedAllianceServerNotAlive)
            UIManager.Instance.ShowServerError(result.Value);
        else if (result is { } verdict && _asked == _inputField.Text)
        {
            _result = verdict;
            BanWordManager.TryShowBanWordToast(verdict);
        }
        // Must be cleared before Refresh, or the window would stay in CheckInProgress.
        _asked = null;
        Refresh();
    }

    private void OnConfirmClicked()
    {
        // Taken once, so that what is sent and reported is the text that was approved, even if the
        // field is edited before the change is made.
        var text = _inputField.Text;
        if (GetCheckType() != ECheckType.Available)
            return;
        if (_useCostChecker)
            Spend(Price, () => Modify(text));
        else
            Finish(text);
    }

    private async Task Modify(string text)
    {
        var result = IsInitial ? (await Alliance.RequestModifyInitial(text))?.result : (await Alliance.RequestModifyName(text))?.result;
        if (result == EResultCS.Success)
            Finish(text);
    }

    private void Finish(string text)
    {
        // The caller is told even if the window was closed while the request was running, since
        // the change has been made by then.
        _changed?.Invoke(text);
        if (IsStillOpen)
            Close();
    }
}
