using DataCenter;

namespace Verdanth;

/// <summary>
/// Base of everything that shows a mail, such as its row, head and body. It reads only the mail's view model, and binds to it again when
/// the mail's group changes.
/// </summary>
public abstract class UIMailBase : UIBase
{
    private readonly Lifetime _group = new();

    /// <summary>Holds the current bindings. Cleared when the view binds again.</summary>
    protected readonly Lifetime Bindings = new();

    public MailGroup? MailGroupData { get; private set; }
    public UIMailViewModel? MainViewModel { get; private set; }
    protected UIMailPopupBase? MailPopupBase { get; private set; }

    public void SetPopupBase(UIMailPopupBase popup) => MailPopupBase = popup;

    public void SetMailGroupData(MailGroup group)
    {
        MailGroupData = group;
        _group.Clear();
        group.OnGroupDataUpdated.Listen(_group, () => SetViewModel(group.MainViewModel));
        SetViewModel(group.MainViewModel);
    }

    public void SetViewModel(UIMailViewModel? mail)
    {
        MainViewModel = mail;
        if (State is EState.Opening or EState.Opened)
            Rebind();
    }

    protected abstract void SetupProperties();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Rebind();
    }

    protected override void HandleRelease()
    {
        _group.Clear();
        Bindings.Clear();
        base.HandleRelease();
    }

    /// <summary>
    /// Calls `show` with a value of the mail now and after each change. Does nothing when the mail lacks the value, or has one of another
    /// type.
    /// </summary>
    protected void Bind<T>(EMailCommonPropertyID id, Action<T> show) => MainViewModel?.BindPropertyFunction(id, show)?.EndWith(Bindings);

    /// <summary>Does the same as the other `Bind`, but calls `show` with `defaultValue` when the mail lacks the value.</summary>
    protected void Bind<T>(EMailCommonPropertyID id, T defaultValue, Action<T> show)
    {
        if (MainViewModel?.BindPropertyFunction(id, show) is { } binding)
            binding.EndWith(Bindings);
        else
            show(defaultValue);
    }

    protected void BindPosition(UIPositionShortcutBase? link) =>
        Bind<OBaseVector2>(EMailCommonPropertyID.PositionInfo, place => link?.Set(place.X, place.Y));

    /// <summary>Shows the headline, with a word before it if the letter is a draft or was sent by the player.</summary>
    protected void BindFirstTitle(Label? label) =>
        Bind(EMailCommonPropertyID.FirstTitle, "", title => label.SetTextSafe($"{GetTitlePrefix()} {title}".Trim()));

    /// <summary>Shows a text of a letter, or its translation if the player has chosen that. `part` is one of `LetterParts`.</summary>
    protected void BindTranslated(Label? label, EMailCommonPropertyID id, int part)
    {
        var translation = GetPropertyValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo);
        Bind(id, "", _ => Show());
        translation?.TranslateState.Subscribe(Bindings, _ => Show());

        void Show()
        {
            var isTranslated = translation?.TranslateState.Value == ETranslateState.Translated;
            var text = isTranslated ? Markup.Literal(translation!.GetTranslatedText(part)) : GetPropertyValue<string>(id);
            label.SetTextSafe(text);
            label.SetActiveSafe(!string.IsNullOrEmpty(text));
        }
    }

    protected T? GetPropertyValue<T>(EMailCommonPropertyID id) => MainViewModel is null ? default : MainViewModel.GetValue<T>(id);

    protected void MarkAsRead()
    {
        if (MainViewModel is { } mail && !IsExiting)
            MailManager.Instance.SetMailAsRead(mail.Category, mail.Id);
    }

    private string GetTitlePrefix()
    {
        if (GetPropertyValue<bool>(EMailCommonPropertyID.IsTemporaryMail))
            return MailTexts.Summary("TempMail");
        return GetPropertyValue<bool>(EMailCommonPropertyID.IsSentMail) ? MailTexts.Prefix("Sent") : "";
    }

    private void Rebind()
    {
        Bindings.Clear();
        if (MainViewModel is not null)
            SetupProperties();
    }
}
