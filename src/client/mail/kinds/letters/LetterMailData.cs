using DataCenter;

namespace Verdanth;

/// <summary>Base of the mails that players write. `TranslateInfo` holds the title and the text as they were typed.</summary>
public abstract class LetterMailData<TSummary, TDetail> : MailData<TSummary, TDetail>
    where TSummary : SharedRecord
    where TDetail : SharedRecord
{
    private readonly TranslateInfo _translateInfo = new();

    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        Bind(EMailCommonPropertyID.TranslateInfo, () => _translateInfo);
    }

    /// <summary>Sets the title. In a letter to the alliance or the kingdom, a prefix says so; a draft has no prefix.</summary>
    protected void BindTitle(string title, string prefixKey = "")
    {
        _translateInfo.SetSourceText(LetterParts.Title, title);
        var plain = Markup.Literal(title);
        Bind(
            EMailCommonPropertyID.SecondTitle,
            () => prefixKey.Length == 0 || IsTemporaryMail ? plain : $"{MailTexts.Prefix(prefixKey)} {plain}"
        );
    }

    protected void BindMainText(string text)
    {
        _translateInfo.SetSourceText(LetterParts.Body, text);
        Bind(EMailCommonPropertyID.Body, () => Markup.Literal(text));
    }
}

/// <summary>The numbers under which a letter's texts are kept in its `TranslateInfo`.</summary>
public static class LetterParts
{
    public const int Title = 0;
    public const int Body = 1;
}
