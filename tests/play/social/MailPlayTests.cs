/*
 * Fills the mailbox with samples by a cheat and goes through it in two languages, opening each
 * group of mails and the windows that lead on from it. Look shows one group and follows the extra
 * buttons of battle reports and ranking rewards. Open presses a button, waits for its window and
 * takes the picture. Each window is closed again before the next mail is chosen, except in the
 * last part, where the windows for writing a mail are stacked.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Opens a mail of each kind and the mail's other windows, and leaves their pictures.</summary>
public sealed class MailPlayTests() : GameTest(grown: true)
{
    private string _language = "";

    [Theory]
    [InlineData("en")]
    [InlineData("ko")]
    public void Each_kind_of_mail_is_shown(string language)
    {
        _language = language;
        AwaitMainScreen(language);
        Wait(3);
        Cheat("MailSamples");
        Until(() => Seen("MailAlarm") is not null);
        Wait(0.5);
        Picture($"mail-{_language}-alarm");
        // The battle report can come later than the other samples, so it has a long wait of its
        // own. Without it the loop below could miss that kind.
        Until(() => Groups(EMailCategory.Report).Exists(static group => group.MailContentsType == EMailContentsType.BattleReport), 90);
        Press("mail");
        Until(() => Seen("MailPopup") is not null);
        Wait(0.5);
        // Takes the categories listed before Favorites. The value serves as an index, which holds
        // as long as the values count up from zero without gaps.
        foreach (var category in Enum.GetValues<EMailCategory>()[..(int)EMailCategory.Favorites])
        {
            Press($"{category}");
            foreach (var group in Groups(category))
                Look(group);
        }
        Press("Personal");
        Open("reply", "MailReplyPopup");
        Press("close");
        Wait(0.5);
        Open("write", "MailSendPopup");
        Open("addRecipients", "MailRecipientPopup");
        Press("byRank");
        Tap(PlaceOf(Find("ranks").FindBelow<Toggle>()!.Owner));
        Wait(0.3);
        Picture($"mail-{_language}-ranks");
        Press("confirm");
        Wait(0.5);
        Press("letter");
        Type("Muster at <b>dawn</b>.");
        Picture($"mail-{_language}-writing");
    }

    private static List<MailGroup> Groups(EMailCategory category) => MailManager.Instance.GetMailsOfCategory(category).MailGroups;

    /// <summary>
    /// Selects the group directly, not by a tap on its row. The details of its first mail must be
    /// loaded, or the picture would show an unfinished page.
    /// </summary>
    private void Look(MailGroup group)
    {
        UIManager.Instance.GetOpenedUI<UIMailPopupBase>()!.Select(group);
        Until(() => group.RawMails[0].DetailState != EMailDetailState.Loading);
        Wait(0.05);
        Picture($"mail-{_language}-{group.MailContentsType}");
        if (group.MailContentsType == EMailContentsType.BattleReport)
        {
            Open("troops", "UIBattleTroopInfoPopup");
            Press("MailTroopLine");
            Wait(0.2);
            Picture($"mail-{_language}-troops-unfolded");
            Press("close");
            Wait(0.5);
            // Scrolls the report down to the loot, where the button for the plunder is pressed
            // next.
            Wheel(PlaceOf(Find("reader")), -20);
            Wait(1);
            Picture($"mail-{_language}-loot");
            Open("plunder", "UIResourcePlunderPopup");
        }
        else if (group.MailContentsType == EMailContentsType.EventStageRankingRewardRank)
        {
            Open("ranking", "UIMailRankRewardPopup");
            Press("prizes");
            Wait(0.2);
            Picture($"mail-{_language}-prizes");
        }
        else
            return;
        // Closes the window that either branch left open: the plunder or the prizes.
        Press("close");
        Wait(0.5);
    }

    private void Open(string button, string window)
    {
        Press(button);
        Until(() => Seen(window) is not null, what: $"{window} is open");
        Wait(0.5);
        Picture($"mail-{_language}-{window}");
    }
}
