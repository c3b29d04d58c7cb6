using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>A player's mails, the oldest first.</summary>
[Kept]
public sealed class Mailbox
{
    public readonly List<MailData> Mails = [];

    /// <summary>The long documents of mails, by the mail's id.</summary>
    public readonly Dictionary<long, MailPapers> Papers = [];
}
