using DataCenter;

namespace Verdanth;

/// <summary>A notice that brings its own texts in many languages. One document has the titles, another one the body.</summary>
public sealed class ServerMailData : MailData<ServerMailContentsSchema, MultiLanguageMailBodySchema>
{
    private MultiLanguageMailTitleSummarySchema? _titles;

    public override Task LoadDocuments() => Task.WhenAll(LoadTitles(), base.LoadDocuments());

    protected override void OnSummary(ServerMailContentsSchema summary)
    {
        Bind(EMailCommonPropertyID.FirstTitle, () => Titles?.mailSummary ?? MailTexts.Summary("Notice"));
        Bind(EMailCommonPropertyID.SecondTitle, () => Titles?.mailTitle ?? "");
        BindDetailAddress(summary.bodyBasekey);
    }

    protected override void OnDetail(MultiLanguageMailBodySchema detail) =>
        Bind(EMailCommonPropertyID.Body, () => InOwnLanguage(detail.body, static one => one.languageType)?.mailBody ?? "");

    private MultiLanguageMailTitleSummaryDetailSchema? Titles => InOwnLanguage(_titles?.titleSummary ?? [], static one => one.languageType);

    // Returns the entry in the player's language; if there is none, the English one or else the first.
    private static T? InOwnLanguage<T>(List<T> entries, Func<T, string> languageOf)
        where T : class
    {
        return In(LanguageManager.Instance.GetELanguageType()) ?? In(ELanguageType.en) ?? entries.FirstOrDefault();

        T? In(ELanguageType language) => entries.Find(one => languageOf(one).Equals($"{language}", StringComparison.OrdinalIgnoreCase));
    }

    private async Task LoadTitles()
    {
        if (_titles is not null || SummaryData is null)
            return;
        _titles = await AzureBlobManager.Instance.GetDataFromJson<MultiLanguageMailTitleSummarySchema>(SummaryData.titleSummaryBasekey);
        MailViewModel.Notify(EMailCommonPropertyID.FirstTitle);
        MailViewModel.Notify(EMailCommonPropertyID.SecondTitle);
    }
}
