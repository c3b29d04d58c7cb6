using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The whole game with a grown city, for tests of the mail.</summary>
public abstract class MailTest : WarTest
{
    protected static MailManager Mails => MailManager.Instance;

    protected static List<MailGroup> Groups(EMailCategory category) => Mails.GetMailsOfCategory(category).MailGroups;

    protected static MailGroup? GroupOf(EMailCategory category, EMailContentsType type) =>
        Groups(category).Find(group => group.MailContentsType == type);

    protected static string TextOf(MailDataBase mail, EMailCommonPropertyID id) => mail.MailViewModel.GetValue(id, "")!;

    /// <summary>Waits for a mail of this kind and its document, and opens the mailbox at it.</summary>
    protected MailDataBase Read(EMailCategory category, EMailContentsType type)
    {
        Until(() => GroupOf(category, type)?.RawMails[0] is { DetailState: not EMailDetailState.Loading });
        UIManager.Instance.ClosePopupAll();
        Runtime.Run(0.5, 1 / 30d);
        UIMailPopupBase.Open(category, GroupOf(category, type)!);
        Until(() => Seen("MailCover") is not null);
        return GroupOf(category, type)!.RawMails[0];
    }

    protected void Write(string field, string text)
    {
        Until(() => Seen(field) is not null);
        Seen(field)!.Find<TextField>()!.Text = text;
    }
}
