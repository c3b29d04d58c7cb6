using DataCenter;

namespace Verdanth;

/// <summary>Window that changes the character's name. It costs a name tag or, if the player has none, gems.</summary>
public sealed class UIChangeNicknamePopup : UIPopupBase
{
    private const string NameTag = SpecialItems.ChangeName;

    // The longest wait for the check whether the name is taken. After that the name is sent anyway, since the server checks it again.
    private const double CheckSeconds = 2;

    [Required]
    private TextField _nameInputField;

    [Required]
    private UIORVEKButton _specialButton;

    [Required]
    private UIORVEKButton _costButton;
    private Label? _txtmConut;
    private Label? _txtmDesc;

    // The last input that was not too long.
    private string _nickname = "";

    private static int Shortest => EGeneralSetting.NicknameCharLen_Min.GetNodeValue();
    private static int Longest => EGeneralSetting.NicknameCharLen_Max.GetNodeValue();
    private static IStuff? Cost => DataContext.Tables.StoreNormal.GetDataNode(NameTag)?.CostNode;

    /// <summary>
    /// Returns the id of the toast that says what is wrong with a name; null when nothing is, as far as the client knows.
    /// </summary>
    public static string? RefusalOf(string name)
    {
        if (name.Length == 0)
            return "Fail_ChangeNickname_NullValue";
        if (name.Length < Shortest)
            return "Fail_ChangeNickname_LenShort";
        if (IsTooLong(name))
            return "Fail_ChangeNickname_LenLong";
        return name == name.Trim() ? null : "Fail_ChangeNickname_Space";
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var hasTag = InventoryManager.Instance.GetItemHaveAmount(NameTag) > 0;
        _specialButton.SetActiveSafe(hasTag);
        _costButton.SetActiveSafe(!hasTag);
        _txtmConut.SetTextSafe(StringUtil.FormatUI("X_Number", 1));
        GemButton.Show(_costButton, "Nickname_Change", Cost?.StuffAmount ?? InstantPacks.NotForSale);
        _txtmDesc.SetTextSafe(StringUtil.FormatUI("NicknameLenConditionInfo", Shortest, Longest));
        _nameInputField.SetQuietly("");
        OnInputChanged("");
        _nameInputField.Changed.Listen(_disposables, OnInputChanged);
        _specialButton.OnClick.Listen(_disposables, () => Ask(usedGem: false).Forget());
        _costButton.OnClick.Listen(_disposables, () => Ask(usedGem: true).Forget());
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        _nameInputField.HasFocus = true;
    }

    private static bool IsTooLong(string name) =>
        name.Length > Longest || System.Text.Encoding.UTF8.GetByteCount(name) > EGeneralSetting.NicknameByteLimit.GetNodeValue();

    private void OnInputChanged(string text)
    {
        if (IsTooLong(text))
            _nameInputField.SetQuietly(_nickname);
        else
            _nickname = text;
        _specialButton.Refusal = _costButton.Refusal = RefusalOf(_nickname);
    }

    private async Task Ask(bool usedGem)
    {
        var name = _nickname;
        var gems = Cost?.StuffAmount ?? InstantPacks.NotForSale;
        if (usedGem && GemButton.TellLack(gems))
            return;
        var isTaken = await IsTaken(name);
        if (!IsStillOpen)
            return;
        if (isTaken)
            UIToastManager.Instance.ShowToast("ServerError_FailedCharacterNameDuplicated");
        else if (usedGem)
            Confirm(name, () => GemButton.Spend(gems, () => NotifyServer(name, usedGem)));
        else
            Confirm(name, () => NotifyServer(name, usedGem));
    }

    private static async Task<bool> IsTaken(string name)
    {
        var asking = NetworkManager.Instance.Send<UC_CHARACTER_NAME_CHECK>(
            new CU_CHARACTER_NAME_CHECK { characterName = name },
            handlesErrors: true
        );
        if (!await Wait.AtMost((Task)asking, CheckSeconds) || await asking is not { result: EResultCS.Success } found)
            return false;
        // The player may change the capitals of the present name, but not choose the very same name.
        var me = MyCharacterContextManager.Instance;
        return !me.IsMyCharacter(found.characterId) || me.IsMyCharacter(name);
    }

    private static void Confirm(string name, Action agreed) =>
        UIManager.Instance.Ask("UIChangeNicknameCheckPopup", agreed, Markup.Literal(name));

    private void NotifyServer(string name, bool usedGem) =>
        NetworkManager.Instance.Send(
            new MsgSendNReceiver<SC_CHANGE_NICKNAME>(
                new CS_CHANGE_NICKNAME { name = name, usedGem = usedGem },
                reply =>
                {
                    BanWordManager.TryShowBanWordToast(reply.result);
                    if (reply.result != EResultCS.Success)
                        return;
                    this.OrNull()?.Close();
                    UIToastManager.Instance.ShowToast("Success_ChangeNickname");
                }
            )
        );
}
