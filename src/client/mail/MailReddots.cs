using DataCenter;

namespace Verdanth;

/// <summary>The badge of one mail, shown while the mail is unread or has a reward to claim.</summary>
public sealed record HasMailReddotForId : ReddotHandler
{
    public EMailCategory MailCategory { get; set; }
    public long MailId { get; set; } = -1;

    public override int Internal_Evaluate() =>
        MailManager.Instance.GetMailsOfCategory(MailCategory).FindMail(MailId) is { NeedsAttention: true } ? 1 : 0;
}

/// <summary>The badge of a tab, with the number of mails that are unread or have a reward to claim.</summary>
public sealed record HasMailReddotForCategory : ReddotHandler
{
    public EMailCategory MailCategory { get; set; } = EMailCategory.Max;

    public override int Internal_Evaluate() =>
        MailManager.Instance.GetMailsOfCategory(MailCategory).VisibleMails.Count(static mail => mail.NeedsAttention);

    /// <summary>False, which makes the badge red, for letters from players and for rewards.</summary>
    public override bool IsQuiet =>
        MailCategory != EMailCategory.Personal
        && !MailManager.Instance.GetMailsOfCategory(MailCategory).VisibleMails.Any(static mail => mail.CanReceiveReward);
}
