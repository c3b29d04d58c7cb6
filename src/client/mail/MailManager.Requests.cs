using DataCenter;
using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>What the player does with mails. Apart from reading, nothing changes before the server has agreed.</summary>
public sealed partial class MailManager
{
    // The oldest mail of each tab and of each stack when older ones were last asked for: while it is the same, there are none.
    private readonly Dictionary<(EMailCategory Tab, EMailContentsType? Stack), long> _askedFrom = [];

    private static NetworkManager Network => NetworkManager.Instance;
    private static UIToastManager Toasts => UIToastManager.Instance;

    public void SetMailAsRead(EMailCategory category, long mailId)
    {
        if (!GameStarter.IsInGame || Find(category, mailId) is not { IsRead: false } mail)
            return;
        mail.IsRead = true;
        RefreshReddot();
        Network.SendToServer(new CS_MAIL_READ { readMailId = mailId });
    }

    /// <summary>In the tab of rewards it also claims them all.</summary>
    public async Task SetAllMailsAsRead(EMailCategory category)
    {
        Network.SendToServer(new CS_MAIL_READ_ALL { category = category });
        if (category != EMailCategory.Reward)
            return;
        // A gift that comes right behind the answer has not been paid by it.
        var claimed = GetMailsOfCategory(category).VisibleMails.Select(static mail => mail.MailId).ToList();
        var reply = await Network.Send<SC_MAIL_GET_REWARD_ALL>(new CS_MAIL_GET_REWARD_ALL(), handlesErrors: true);
        if (reply?.result != EResultCS.Success)
            return;
        foreach (var mailId in claimed)
            Find(category, mailId)?.IsRewarded = true;
        RefreshReddot();
        if (reply.rewards.Count > 0)
            _ = UIManager.Instance.OpenPopupAsync<UIRewardPopup>(
                "NormalRewardPopup",
                popup => popup.SetData(MailUtil.SortMailRewards(reply.rewards), trailEffect: false, sort: false)
            );
    }

    /// <summary>True when the server has paid.</summary>
    public async Task<bool> ReceiveMailRewards(EMailCategory category, long mailId)
    {
        SetMailAsRead(category, mailId);
        if (Find(category, mailId) is not { CanReceiveReward: true })
            return false;
        var reply = await Network.Send<SC_MAIL_GET_REWARD>(new CS_MAIL_GET_REWARD { mailId = mailId });
        // Paid already, by an answer that never arrived.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedMailAlreadyRewarded))
            return false;
        // Meanwhile the letter may have been told anew.
        Find(category, mailId)?.IsRewarded = true;
        RefreshReddot();
        return reply.result == EResultCS.Success;
    }

    /// <summary>For whoever stands at the end of the tab, as often as it likes: the server is asked only when there may be more.</summary>
    public Task RequestForMoreMails(EMailCategory category) =>
        GetMailsOfCategory(category).OldestMailId is { } oldest
            ? LoadMore(
                (category, null),
                oldest,
                new CS_MAIL_LOAD_MORE_NONSTACK { category = category, lastMailId = oldest },
                mail => SetMailAsRead(mail.Category, mail.MailId)
            )
            : Task.CompletedTask;

    /// <summary>The same for the end of a stack.</summary>
    public Task RequestForMoreStackedMails(EMailCategory category, EMailContentsType type) =>
        GetMailsOfCategory(category).FindMailGroupsOfContentType(type) is [var stack, ..]
            ? LoadMore(
                (category, type),
                stack.OldestMailId,
                new CS_MAIL_LOAD_MORE_STACK { contentsType = type, lastMailId = stack.OldestMailId },
                static mail => mail.IsRead = true
            )
            : Task.CompletedTask;

    /// <summary>The mail moves to the favourites with all that it holds.</summary>
    public async Task RequestFavoriteMail(EMailCategory category, long mailId)
    {
        if (Find(category, mailId) is not { } mail)
            return;
        if (!mail.CanFavorite)
        {
            Toasts.ShowToast("Error_UnFavoriteMail");
            return;
        }
        SetMailAsRead(category, mailId);
        var reply = await Network.Send<SC_MAIL_FAVORITE>(new CS_MAIL_FAVORITE { mailId = mailId });
        if (reply?.result != EResultCS.Success)
            return;
        GetMailsOfCategory(category).RemoveMail(mailId);
        mail.SetData(mail.ContentsType, EMailCategory.Favorites, isTemporaryMail: false);
        GetMailsOfCategory(EMailCategory.Favorites).AddMail(mail);
        RefreshReddot();
    }

    public async Task RequestAllianceInviteMail(EMailCategory category, long mailId, bool accept)
    {
        var reply = await Network.Send<SC_MAIL_ALLIANCE_INVITE>(new CS_MAIL_ALLIANCE_INVITE { mailId = mailId, inviteResult = accept });
        if (reply?.result == EResultCS.Success && Find(category, mailId) is { } mail)
            mail.InteractState = accept ? InteractedState.Accept : InteractedState.Reject;
    }

    public async Task DeleteMail(EMailCategory category, long mailId, bool showToastMessage)
    {
        if (!GameStarter.IsInGame || Find(category, mailId) is not { } mail)
            return;
        if (!mail.IsTemporaryMail)
        {
            var reply = await Network.Send<SC_MAIL_DELETE>(new CS_MAIL_DELETE { mailId = mailId });
            if (reply?.result != EResultCS.Success)
                return;
        }
        GetMailsOfCategory(category).RemoveMail(mailId);
        if (mail.IsTemporaryMail)
            SaveDrafts();
        RefreshReddot();
        if (showToastMessage)
            Toasts.ShowToast("Mail_DeleteMailComplete");
    }

    public async Task DeleteMailsOfContentsType(EMailCategory category, EMailContentsType type)
    {
        var reply = await Network.Send<SC_MAIL_DELETE_CONTENTS_TYPE>(new CS_MAIL_DELETE_CONTENTS_TYPE { mailContentsType = type });
        if (reply?.result != EResultCS.Success)
            return;
        GetMailsOfCategory(category).RemoveMailsOfContentsType(type);
        RefreshReddot();
        Toasts.ShowToast("Mail_DeleteMailComplete");
    }

    /// <summary>The server's answer, of which the player has been told; null without one. So it is for the two below.</summary>
    public static Task<EResultCS?> SendPersonalMail(string title, string body, IEnumerable<MailUserInfo> recipients, bool isReply) =>
        SendLetter<UC_PERSONAL_MAIL_SEND>(
            new CU_PERSONAL_MAIL_SEND
            {
                receiveCharacterIdList = [.. recipients.Select(static user => user.characterId)],
                title = title,
                contents = body,
                isReply = isReply,
            }
        );

    public static Task<EResultCS?> SendAllianceMail(string title, string body) =>
        SendLetter<SC_ALLIANCE_MESSAGE_SEND>(new CS_ALLIANCE_MESSAGE_SEND { title = title, contents = body });

    public static Task<EResultCS?> SendKingdomMail(string title, string body) =>
        SendLetter<SC_KINGDOM_MESSAGE_SEND>(new CS_KINGDOM_MESSAGE_SEND { title = title, contents = body });

    /// <summary>Says which rank may write to the whole alliance.</summary>
    public static void ShowAllianceMailRankToast() =>
        Toasts.ShowToastFormat(
            "FailedAllianceMail_AllianceMemberRank",
            StringTable.GetAllianceRankString($"Rank{EAllianceSetting.MailSendMemberRank.GetNodeValue()}")
        );

    private static async Task<EResultCS?> SendLetter<TReply>(INetworkSerializable request)
        where TReply : class, INetworkSerializable, IHasResult
    {
        var reply = await Network.Send<TReply>(request, handlesErrors: true);
        if (reply is null)
            Toasts.ShowToast("Mail_SendMailFailed");
        else if (reply.Result == EResultCS.Success)
            Toasts.ShowToast("Mail_SendMailComplete");
        else if (reply.Result == EResultCS.FailedAllianceAuthorityCheckAllianceMailSend)
            ShowAllianceMailRankToast();
        // That the alliances' server is away is told already, whoever asks.
        else if (reply.Result != EResultCS.FailedAllianceServerNotAlive)
            UIManager.Instance.ShowServerError(reply.Result);
        return reply?.Result;
    }

    // Older mails raise neither alarms nor toasts.
    private async Task LoadMore(
        (EMailCategory, EMailContentsType?) list,
        long oldest,
        INetworkSerializable request,
        Action<MailDataBase> markRead
    )
    {
        if (_askedFrom.TryGetValue(list, out var askedFrom) && askedFrom == oldest)
            return;
        _askedFrom[list] = oldest;
        // The end of the list and that of a stack may be reached together.
        var reply = await Network.Send<SC_MAIL_LOAD_MORE>(request, waitForPrevPacketResponse: true);
        // Only what was never answered is asked again: a refusal would stay one.
        if (reply is null)
            _askedFrom.Remove(list);
        if (reply?.result != EResultCS.Success)
            return;
        foreach (var mail in Create(reply.mails))
        {
            OnReceiveMail(mail);
            markRead(mail);
        }
        RefreshReddot();
    }
}
