using DataCenter;
using NetworkMessage;
using Kind = NetworkMessage.EMailContentsType;

namespace Realm;

/// <summary>Every feature sends its mails through here. It keeps them, tells the client of them and serves their documents.</summary>
public sealed partial class MailFeature : Feature
{
    private const string DocumentPath = "/documents/";

    /// <summary>A text in the game's two languages.</summary>
    public readonly record struct Wording(string English, string Korean);

    protected override void Begin()
    {
        Realm.Web.On(DocumentPath, Serve);
        AddRequests();
    }

    /// <summary>A memorial's reward was among the notices once, which go after two weeks.</summary>
    public override void Return(Player player)
    {
        foreach (var mail in player.Part<Mailbox>().Mails)
            if (mail.category == EMailCategory.System && HoldsReward(mail))
                mail.category = EMailCategory.Reward;
    }

    /// <summary>
    /// Sends a mail. The summary and the detail are the `…Schema` records of its type; the summary gets the detail's address here. Rewards are
    /// paid when they are claimed, but those of a package's mail count as paid already.
    /// </summary>
    public MailData Send(
        Player player,
        EMailCategory category,
        Kind type,
        SharedRecord summary,
        SharedRecord? detail = null,
        IEnumerable<StuffData>? rewards = null,
        MailPapers? papers = null,
        Action<MailData>? amend = null
    )
    {
        papers ??= new MailPapers();
        if (detail is not null)
            SetAddress(summary, papers.Add("detail.json", detail));
        var mail = new MailData
        {
            mailId = Realm.NextId().objectId,
            sendTime = Realm.Now.UtcDateTime,
            category = category,
            contentsType = type,
            contents = SchemaJson.Write(summary),
            rewards = [.. rewards ?? []],
            isRewarded = type is Kind.GoodsPackage or Kind.GoodsOpen or Kind.FirstPurchaseRewardReceive,
        };
        amend?.Invoke(mail);
        var mailbox = player.Part<Mailbox>();
        mailbox.Mails.Add(mail);
        if (papers.Documents.Count > 0)
            mailbox.Papers[mail.mailId] = papers;
        MakeRoom(player, mail);
        Show(player, mail);
        return mail;
    }

    /// <summary>Tells the client of a mail that is new or has changed.</summary>
    public void Show(Player player, MailData mail)
    {
        if (player.IsOnline)
            player.Send(new SC_MAIL_LIST { loadedMails = [Present(mail)] });
    }

    /// <summary>A mail that brings its own texts: among the rewards if it gives something, else among the notices, or in the category given.</summary>
    public void SendNotice(
        Player player,
        Wording headline,
        Wording title,
        Wording body,
        IEnumerable<StuffData>? rewards = null,
        Kind? type = null,
        EMailCategory usualCategory = EMailCategory.System
    )
    {
        List<StuffData> gifts = [.. rewards ?? []];
        var papers = new MailPapers();
        var titles = new MultiLanguageMailTitleSummarySchema
        {
            titleSummary =
            [
                new()
                {
                    languageType = "en",
                    mailSummary = headline.English,
                    mailTitle = title.English,
                },
                new()
                {
                    languageType = "ko",
                    mailSummary = headline.Korean,
                    mailTitle = title.Korean,
                },
            ],
        };
        var text = new MultiLanguageMailBodySchema
        {
            body = [new() { languageType = "en", mailBody = body.English }, new() { languageType = "ko", mailBody = body.Korean }],
        };
        var summary = new ServerMailContentsSchema
        {
            titleSummaryBasekey = papers.Add("title.json", titles),
            bodyBasekey = papers.Add("body.json", text),
        };
        var (category, usual) = gifts.Count > 0 ? (EMailCategory.Reward, Kind.GotReward) : (usualCategory, Kind.Notice);
        Send(player, category, type ?? usual, summary, rewards: gifts, papers: papers);
    }

    /// <summary>Tells of a nest's spoils, which the caller pays, with everybody's share behind it.</summary>
    public void SendRallyReward(Player player, RallyRewardMailDetailSchema detail, RallyRewardRakingSchema ranking)
    {
        var papers = new MailPapers();
        detail.rankingURL = papers.Add("ranking.json", ranking);
        Send(player, EMailCategory.Report, Kind.RallyReward, new RallyRewardMailSchema(), detail, papers: papers);
    }

    // The summaries share no base, only the name of the field.
    private static void SetAddress(SharedRecord summary, string address) =>
        (summary.GetType().GetField("detailUrl") ?? summary.GetType().GetField("detailURL"))?.SetValue(summary, address);

    private static bool HoldsReward(MailData mail) => mail.rewards.Count > 0 && !mail.isRewarded;

    private static void Remove(Player player, Predicate<MailData> which)
    {
        var mailbox = player.Part<Mailbox>();
        foreach (var mail in mailbox.Mails.FindAll(which))
        {
            mailbox.Mails.Remove(mail);
            mailbox.Papers.Remove(mail.mailId);
        }
    }

    private bool IsStacked(MailData mail) => Realm.Tables.MailBasic.GetDataNode(mail.contentsType)?.IsList == true;

    private DataCenter.MailRestriction.DataNode? RuleOf(MailData mail) =>
        Realm.Tables.MailRestriction.GetDataNode(mail.category, IsStacked(mail));

    // A full tab loses its oldest mails that hold nothing, once no client shows them any more.
    private void MakeRoom(Player player, MailData added)
    {
        if (player.IsOnline || RuleOf(added) is not { } rule)
            return;
        var alike = player.Part<Mailbox>().Mails.FindAll(one => one.category == added.category && IsStacked(one) == IsStacked(added));
        var surplus = alike.Where(one => one != added && !HoldsReward(one)).Take(alike.Count - rule.SaveCount).ToHashSet();
        Remove(player, surplus.Contains);
    }

    private MailData Present(MailData mail) =>
        new()
        {
            mailId = mail.mailId,
            senderId = mail.senderId,
            sendTime = mail.sendTime,
            category = mail.category,
            contentsType = mail.contentsType,
            contents = WithAddresses(mail.contents),
            isRead = mail.isRead,
            rewards = mail.rewards,
            isRewarded = mail.isRewarded,
            isInteracted = mail.isInteracted,
        };

    private string WithAddresses(string json) =>
        json.Replace($"\"{MailPapers.Root}/", $"\"http://127.0.0.1:{Realm.Web.Port}{DocumentPath}");

    private string? Serve(WebRequest request)
    {
        if (request.Path[DocumentPath.Length..].Split('/', 2) is not [var folder, var name])
            return null;
        var papers = Realm
            .Players.SelectMany(static player => player.Part<Mailbox>().Papers.Values)
            .FirstOrDefault(one => one.Folder == folder);
        return papers?.Documents.GetValueOrDefault(name) is { } json ? WithAddresses(json) : null;
    }
}
