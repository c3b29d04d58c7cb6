using ClientNetwork;
using DataCenter;
using LanguageRow = DataCenter.LanguageSetting.DataNode;

namespace Verdanth;

/// <summary>Lets the player choose a language for an alliance or for the game, which then restarts.</summary>
public sealed class UILanguageSettingPopup : UIPopupBase
{
    public enum EChangeLanguagePopupType
    {
        /// <summary>For an alliance that is not founded yet: the choice is only passed to `OnUpdate`.</summary>
        CreateAlliance,
        ChangeAlliance,
        Setting,
    }

    private UILanguageSettingPopupItem? _selectedItem;
    private UIORVEKButton? _buttonConfirm;
    private UIBaseItemList? _languageItemList;

    /// <summary>
    /// What the language is for. Set by the code that opens the popup, and so are the next two members if it is for an alliance.
    /// </summary>
    public EChangeLanguagePopupType ChangeLanguagePopupType = EChangeLanguagePopupType.Setting;

    /// <summary>The alliance's present language; `any` for no particular one.</summary>
    public ELanguageType SelectAllianceLanguage;

    /// <summary>Called with the language that was chosen for the alliance.</summary>
    public Action<ELanguageType>? OnUpdate;

    private static LanguageManager Languages => LanguageManager.Instance;

    protected override void HandleOpen()
    {
        base.HandleOpen();
        _buttonConfirm?.OnClick.Listen(_subscriptions, OnConfirmClicked);
        _selectedItem = null;
        var current = Languages.GetELanguageType();
        var rows = DataContext.Tables.LanguageSetting.DataList.OrderBy(static row => row.Order);
        if (ChangeLanguagePopupType == EChangeLanguagePopupType.Setting)
        {
            foreach (var row in rows)
                InstantiateLanguageItem(row, row.Id == current);
            return;
        }
        InstantiateLanguageItem(null, SelectAllianceLanguage == ELanguageType.any);
        // The player's own language comes first, since most alliances choose it.
        foreach (var row in rows.OrderBy(row => row.Id != current))
            InstantiateLanguageItem(row, row.Id == SelectAllianceLanguage);
    }

    private void InstantiateLanguageItem(LanguageRow? row, bool isSelected) =>
        _languageItemList?.AddItem<UILanguageSettingPopupItem>(item =>
        {
            item.ClickedEvent.Listen(_subscriptions, OnLanguageItemSelected);
            item.SetData(row);
            if (isSelected)
                OnLanguageItemSelected(item);
            else
                item.ReleaseSelect();
        });

    private void OnLanguageItemSelected(UILanguageSettingPopupItem item)
    {
        _selectedItem.OrNull()?.ReleaseSelect();
        _selectedItem = item;
        item.Select();
    }

    private void OnConfirmClicked()
    {
        if (!_selectedItem.IsAlive())
            return;
        var language = _selectedItem.DataNode?.Id ?? ELanguageType.any;
        switch (ChangeLanguagePopupType)
        {
            case EChangeLanguagePopupType.Setting when language != Languages.GetELanguageType():
                ChangeGameLanguage(language).Forget();
                break;
            case EChangeLanguagePopupType.ChangeAlliance:
                ChangeAllianceLanguage(language, OnUpdate).Forget();
                break;
            case EChangeLanguagePopupType.CreateAlliance:
                OnUpdate?.Invoke(language);
                break;
        }
        OnCloseClicked();
    }

    public override void OnReturn()
    {
        base.OnReturn();
        (ChangeLanguagePopupType, SelectAllianceLanguage, OnUpdate) = (EChangeLanguagePopupType.Setting, ELanguageType.any, null);
    }

    // Asks the server first, since it also writes to the player in this language. The device only saves the language when the server has
    // agreed.
    private static async Task ChangeGameLanguage(ELanguageType language)
    {
        using (UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, "language"))
        {
            var answer = await NetworkManager.Instance.Send<SC_LANGUAGE_CHANGE>(new CS_LANGUAGE_CHANGE { gameLanguageCode = language });
            if (answer is not { result: EResultCS.Success })
                return;
        }
        Languages.SetLanguage(TextLanguages.CodeOf(language));
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
    }

    private static async Task ChangeAllianceLanguage(ELanguageType language, Action<ELanguageType>? changed)
    {
        var answer = await AllianceManager.Instance.RequestAllianceModifyLanguage(language);
        if (answer is not { result: EResultCS.Success })
            return;
        AllianceManager.Instance.Info.UpdateLanguage(language);
        changed?.Invoke(language);
    }
}
