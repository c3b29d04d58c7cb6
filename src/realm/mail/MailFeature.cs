using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>Every feature sends its mails through here. They lie in the mailbox; the client is not told of them yet.</summary>
public sealed class MailFeature : Feature
{
    private const int MostMails = 200;

    protected override void Begin() { }

    /// <summary>Sends a mail. The summary and the detail are the `…Schema` records of its type; rewards are paid when they are claimed.</summary>
    public void Send(
        Player player,
        EMailCategory category,
        EMailContentsType type,
        SharedRecord summary,
        SharedRecord? detail = null,
        IEnumerable<StuffData>? rewards = null
    )
    {
        var mailbox = player.Part<Mailbox>();
        var mail = new MailData
        {
            mailId = Realm.NextId().objectId,
            sendTime = Realm.Now.UtcDateTime,
            category = category,
            contentsType = type,
            contents = SchemaJson.Write(summary),
            rewards = [.. rewards ?? []],
        };
        mailbox.Mails.Add(mail);
        if (detail is not null)
            mailbox.Details[mail.mailId] = SchemaJson.Write(detail);
        if (mailbox.Mails.Count > MostMails && mailbox.Mails.Find(old => old.rewards.Count == 0 || old.isRewarded) is { } oldest)
        {
            mailbox.Mails.Remove(oldest);
            mailbox.Details.Remove(oldest.mailId);
        }
    }
}
