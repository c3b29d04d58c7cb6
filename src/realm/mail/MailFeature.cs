using DataCenter;
using Kind = NetworkMessage.EMailContentsType;

namespace Realm;

/// <summary>Sends all features' mails: saves them, tells the client of them, and serves their documents over HTTP.</summary>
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

    /// <summary>
    /// Moves old mails with a memorial's reward from the notices to the rewards. An older version sent them as notices, which are deleted
    /// after two weeks.
    /// </summary>
    public override void Return(Player player)
    {
        foreach (var mail in player.Part<Mailbox>().Mails)
            if (mail.category == EMailCategory.System && HoldsReward(mail))
                mail.category = EMailCategory.Reward;
    }

    /// <summary>
    /// Sends a mail. `summary` and `detail` are the `…Schema` records of its type; `summary` gets the web address of `detail` here. Rewards
    /// are paid when the player claims them, but mails about packages count as claimed already.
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

    /// <summary>Sends a new or changed mail to the client.</summary>
    public void Show(Player player, MailData mail)
    {
        if (player.IsOnline)
            player.Send(new SC_MAIL_LIST { loadedMails = [Present(mail)] });
    }

    /// <summary>Sends a mail with texts of its own. With a reward it is listed among the rewards, otherwise in `usualCategory`.</summary>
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

    /// <summary>Sends the mail about a nest's rewards, with the share of each member. The caller pays the rewards.</summary>
    public void SendRallyReward(Player player, RallyRewardMailDetailSchema detail, RallyRewardRakingSchema ranking)
    {
        var papers = new MailPapers();
        detail.rankingURL = papers.Add("ranking.json", ranking);
        Send(player, EMailCategory.Report, Kind.RallyReward, new RallyRewardMailSchema(), detail, papers: papers);
    }

    // Finds the field for the details' address by name, since the summaries have no common base class.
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

    // Deletes the oldest mails without a reward when a tab is full. It waits until the player is offline, since the client may still show
    // them.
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
