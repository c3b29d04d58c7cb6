/*
 * Answers a client's requests about its mailbox and sends the first mails at login. AddRequests
 * ties message types to handlers, which look up mails in the player's Mailbox, change them in
 * place and mostly reply with a result or a page. The mailbox keeps the oldest mail first, so
 * pages are read through Newest, and whole mails go out through Present, which turns saved
 * document addresses into ones the client can load.
 */
using DataCenter;

namespace Realm;

/// <summary>Handles players' requests about their mailbox.</summary>
public sealed partial class MailFeature
{
    private const int PageSize = 20;

    /// <summary>
    /// Deletes expired mails, and sends the first page of each tab and of each stack of mails. The page is longer when older mails are
    /// unread or hold a reward.
    /// </summary>
    public override void Login(Player player)
    {
        Remove(player, mail => (Realm.Now.UtcDateTime - mail.sendTime).TotalHours >= (RuleOf(mail)?.ExpireHours ?? 0));
        // Mails that are not stacked share the key Max, so they form one group per category. If
        // the oldest unread mail of a group has index 34, the group sends 35 mails; if there is
        // none, FindLastIndex gives -1 and the limit stays at 20.
        var pages = Newest(player)
            .GroupBy(mail => (mail.category, Stack: IsStacked(mail) ? mail.contentsType : EMailContentsType.Max))
            .SelectMany(static alike =>
                alike.Take(Math.Max(PageSize, 1 + alike.ToList().FindLastIndex(static mail => !mail.isRead || HoldsReward(mail))))
            );
        player.Send(new SC_MAIL_LIST { loadedMails = [.. pages.OrderBy(static mail => mail.mailId).Select(Present)] });
    }

    public static MailData? Find(Player player, long mailId) => player.Part<Mailbox>().Mails.Find(mail => mail.mailId == mailId);

    /// <summary>
    /// Called as a static method because `Mails.Reverse()` would pick the list's own method, which
    /// turns the mailbox itself round.
    /// </summary>
    private static IEnumerable<MailData> Newest(Player player) => Enumerable.Reverse(player.Part<Mailbox>().Mails);

    /// <summary>
    /// One matching mail with an unclaimed reward blocks the whole deletion. If nothing matches,
    /// the result is still Success.
    /// </summary>
    private static EResultCS Delete(Player player, Predicate<MailData> which)
    {
        if (player.Part<Mailbox>().Mails.Exists(mail => which(mail) && HoldsReward(mail)))
            return EResultCS.FailedMailNotRewarded;
        Remove(player, which);
        return EResultCS.Success;
    }

    private static void ReadAll(Player player, CS_MAIL_READ_ALL message)
    {
        var mails = Newest(player).Where(mail => mail.category == message.category).ToList();
        mails.ForEach(static mail => mail.isRead = true);
        // The first of these is the newest mail of the category; an empty category is answered
        // with id 0.
        player.Send(new SC_MAIL_READ_ALL { datas = [new() { category = message.category, mailId = mails.FirstOrDefault()?.mailId ?? 0 }] });
    }

    private void AddRequests()
    {
        On<CS_MAIL_READ>(static (player, message) => Find(player, message.readMailId)?.isRead = true);
        On<CS_MAIL_READ_ALL>(ReadAll);
        On<CS_MAIL_GET_REWARD>(
            (player, message) => player.Send(new SC_MAIL_GET_REWARD { result = Claim(player, Find(player, message.mailId)) })
        );
        On<CS_MAIL_GET_REWARD_ALL>((player, _) => ClaimAll(player));
        On<CS_MAIL_FAVORITE>(
            (player, message) =>
                player.Send(new SC_MAIL_FAVORITE { result = KeepForGood(Find(player, message.mailId)), mailId = message.mailId })
        );
        On<CS_MAIL_DELETE>(
            static (player, message) => player.Send(new SC_MAIL_DELETE { result = Delete(player, mail => mail.mailId == message.mailId) })
        );
        On<CS_MAIL_DELETE_CONTENTS_TYPE>(
            static (player, message) =>
                player.Send(
                    new SC_MAIL_DELETE_CONTENTS_TYPE { result = Delete(player, mail => mail.contentsType == message.mailContentsType) }
                )
        );
        On<CS_MAIL_LOAD_MORE_NONSTACK>(
            (player, message) => SendPage(player, message.lastMailId, mail => mail.category == message.category && !IsStacked(mail))
        );
        On<CS_MAIL_LOAD_MORE_STACK>(
            (player, message) => SendPage(player, message.lastMailId, mail => mail.contentsType == message.contentsType)
        );
    }

    /// <summary>
    /// With matching mails 1 to 50 and a `lastMailId` of 31, this sends 30 down to 11. The list is
    /// empty when nothing older matches.
    /// </summary>
    private void SendPage(Player player, long lastMailId, Func<MailData, bool> which) =>
        player.Send(
            new SC_MAIL_LOAD_MORE
            {
                mails = [.. Newest(player).Where(mail => mail.mailId < lastMailId).Where(which).Take(PageSize).Select(Present)],
            }
        );

    /// <summary>
    /// The new category also decides which rule RuleOf finds from now on, and with it when the mail
    /// expires.
    /// </summary>
    private EResultCS KeepForGood(MailData? mail)
    {
        if (mail is null)
            return EResultCS.FailedMailNotExist;
        if (IsStacked(mail))
            return EResultCS.FailedMailFavoriteInvalidCategory;
        mail.category = EMailCategory.Favorites;
        return EResultCS.Success;
    }

    private EResultCS Claim(Player player, MailData? mail)
    {
        if (mail is null)
            return EResultCS.FailedMailNotExist;
        if (!HoldsReward(mail))
            return EResultCS.FailedMailAlreadyRewarded;
        // Marked before paying, so that a second claim of the same mail stops at the check above.
        mail.isRewarded = true;
        Realm.Wallet.Give(player, mail.rewards);
        return EResultCS.Success;
    }

    private void ClaimAll(Player player)
    {
        // The list has to be fixed before claiming. A lazy query would run again for the sums
        // below and find the rewards already claimed.
        var mails = Newest(player).Where(static mail => mail.category == EMailCategory.Reward && HoldsReward(mail)).ToList();
        mails.ForEach(mail => Claim(player, mail));
        // Two mails with 100 and 50 of the same type and template are reported as one entry of
        // 150.
        var sums = mails
            .SelectMany(static mail => mail.rewards)
            .GroupBy(static one => (one.type, one.templateId))
            .Select(static same => StuffData.Of(same.Key.type, same.Key.templateId, same.Sum(static one => one.amount)));
        player.Send(new SC_MAIL_GET_REWARD_ALL { rewards = [.. sums] });
    }
}
