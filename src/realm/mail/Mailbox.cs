using DataCenter;

namespace Realm;

/// <summary>A player's mails, the oldest first.</summary>
[Kept]
public sealed class Mailbox
{
    public readonly List<MailData> Mails = [];

    /// <summary>The details of each mail that clients load separately, by the mail's id.</summary>
    public readonly Dictionary<long, MailPapers> Papers = [];
}
