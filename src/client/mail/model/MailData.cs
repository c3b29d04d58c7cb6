using DataCenter;

namespace Verdanth;

/// <summary>
/// A mail whose summary and details are JSON texts of the types `TSummary` and `TDetail`. A text that cannot be read is ignored.
/// </summary>
public abstract class MailData<TSummary, TDetail> : MailDataBase
    where TSummary : SharedRecord
    where TDetail : SharedRecord
{
    public TSummary? SummaryData { get; private set; }
    public TDetail? DetailData { get; private set; }
    public override bool HasDetail => DetailData is not null;

    protected virtual void OnSummary(TSummary summary) { }

    protected virtual void OnDetail(TDetail detail) { }

    protected sealed override void OnSummaryDataStringChanged()
    {
        if (MailJson.Read<TSummary>(MailSummaryDataString) is not { } summary)
            return;
        SummaryData = summary;
        Bind(EMailCommonPropertyID.SummaryData, () => summary);
        OnSummary(summary);
    }

    protected sealed override void OnDetailDataStringChanged() => Take(MailJson.Read<TDetail>(MailDetailDataString));

    protected sealed override async Task ReadDetail(string json, CancellationToken token)
    {
        var detail = await FrameLoop.InBackground("a mail's document", () => MailJson.Read<TDetail>(json));
        token.ThrowIfCancellationRequested();
        Take(detail);
    }

    private void Take(TDetail? detail)
    {
        if (detail is null)
            return;
        DetailData = detail;
        Bind(EMailCommonPropertyID.DetailData, () => detail);
        OnDetail(detail);
    }
}

/// <summary>A mail that has only a summary, and no details.</summary>
public abstract class MailData<TSummary> : MailData<TSummary, DefaultMailSchemaType>
    where TSummary : SharedRecord;
