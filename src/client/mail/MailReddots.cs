using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One mail, while it is unread or holds a reward.</summary>
public sealed record HasMailReddotForId : ReddotHandler
{
    public EMailCategory MailCategory { get; set; }
    public long MailId { get; set; } = -1;

    public override int Internal_Evaluate() =>
        MailManager.Instance.GetMailsOfCategory(MailCategory).FindMail(MailId) is { NeedsAttention: true } ? 1 : 0;
}

/// <summary>The mails of a tab that are unread or hold a reward.</summary>
public sealed record HasMailReddotForCategory : ReddotHandler
{
    public EMailCategory MailCategory { get; set; } = EMailCategory.Max;

    public override int Internal_Evaluate() =>
        MailManager.Instance.GetMailsOfCategory(MailCategory).VisibleMails.Count(static mail => mail.NeedsAttention);

    /// <summary>A letter from somebody is news like a reward.</summary>
    public override bool IsQuiet =>
        MailCategory != EMailCategory.Personal
        && !MailManager.Instance.GetMailsOfCategory(MailCategory).VisibleMails.Any(static mail => mail.CanReceiveReward);
}
