using DataCenter;
using OBase.Network;

namespace Verdanth;

/// <summary>What the player does with mails. Except for marking a mail as read, nothing changes before the server has agreed.</summary>
public sealed partial class MailManager
{
    // The oldest mail of each tab and each stack when older mails were last requested. While it is still the oldest, the server has no
    // more.
    private readonly Dictionary<(EMailCategory Tab, EMailContentsType? Stack), long> _oldestAtLastRequest = [];

    // Tabs and stacks whose last request for older mails was refused.
    private readonly HashSet<(EMailCategory Tab, EMailContentsType? Stack)> _refusedLists = [];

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

    /// <summary>Marks all mails of a tab as read. In the tab of rewards this also claims all rewards.</summary>
    public async Task SetAllMailsAsRead(EMailCategory category)
    {
        Network.SendToServer(new CS_MAIL_READ_ALL { category = category });
        if (category != EMailCategory.Reward)
            return;
        // Remembers which mails there are before the request. A mail that arrives right after the reply was not claimed, and must not be
        // marked so.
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

    /// <summary>Claims the rewards of a mail. Returns true when the server has paid them out.</summary>
    public async Task<bool> ReceiveMailRewards(EMailCategory category, long mailId)
    {
        SetMailAsRead(category, mailId);
        if (Find(category, mailId) is not { CanReceiveReward: true })
            return false;
        var reply = await Network.Send<SC_MAIL_GET_REWARD>(new CS_MAIL_GET_REWARD { mailId = mailId });
        // `FailedMailAlreadyRewarded` means that the rewards were paid out earlier, but that reply was lost.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedMailAlreadyRewarded))
            return false;
        // Looks the mail up again, since the server may have sent a new copy meanwhile.
        Find(category, mailId)?.IsRewarded = true;
        RefreshReddot();
        return reply.result == EResultCS.Success;
    }

    /// <summary>Allows the refused requests for older mails again. Called when the mailbox opens.</summary>
    public void ForgetRefusedRequests()
    {
        foreach (var list in _refusedLists)
            _oldestAtLastRequest.Remove(list);
        _refusedLists.Clear();
    }

    /// <summary>
    /// Fetches older mails of a tab. Can be called repeatedly while the end of the list is in view: the server is asked only when it may
    /// have more.
    /// </summary>
    public Task RequestForMoreMails(EMailCategory category) =>
        GetMailsOfCategory(category).OldestMailId is { } oldest
            ? LoadMore(
                (category, null),
                oldest,
                new CS_MAIL_LOAD_MORE_NONSTACK { category = category, lastMailId = oldest },
                mail => SetMailAsRead(mail.Category, mail.MailId)
            )
            : Task.CompletedTask;

    /// <summary>Fetches older mails of a stack. Like `RequestForMoreMails`, asks the server only when it may have more.</summary>
    public Task RequestForMoreStackedMails(EMailCategory category, EMailContentsType type) =>
        GetMailsOfCategory(category).FindMailGroupsOfContentType(type) is [var stack, ..]
            ? LoadMore(
                (category, type),
                stack.OldestMailId,
                new CS_MAIL_LOAD_MORE_STACK { contentsType = type, lastMailId = stack.OldestMailId },
                static mail => mail.IsRead = true
            )
            : Task.CompletedTask;

    /// <summary>Moves a mail to the tab of favourites.</summary>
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

    /// <summary>
    /// Sends a letter, and tells the player the result. Returns that result; null when no reply came. `SendAllianceMail` and
    /// `SendKingdomMail` do the same.
    /// </summary>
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

    /// <summary>Shows a toast with the rank from which a member may write to the whole alliance.</summary>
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
        // `HandlerBinder` already shows this error for every request.
        else if (reply.Result != EResultCS.FailedAllianceServerNotAlive)
            UIManager.Instance.ShowServerError(reply.Result);
        return reply?.Result;
    }

    // Fetches older mails. Unlike new mails, they cause no banners and no toasts.
    private async Task LoadMore(
        (EMailCategory, EMailContentsType?) list,
        long oldest,
        INetworkSerializable request,
        Action<MailDataBase> markRead
    )
    {
        if (_oldestAtLastRequest.TryGetValue(list, out var askedFrom) && askedFrom == oldest)
            return;
        _oldestAtLastRequest[list] = oldest;
        // Waits for the previous reply, since older mails of the tab and of a stack may be requested at the same time.
        var reply = await Network.Send<SC_MAIL_LOAD_MORE>(request, waitForPrevPacketResponse: true);
        if (reply?.result != EResultCS.Success)
        {
            // Without a reply, the same mails may be requested again at once. After a refusal this waits until the mailbox opens again, since
            // an open list would go on asking.
            if (reply is null)
                _oldestAtLastRequest.Remove(list);
            else
                _refusedLists.Add(list);
            return;
        }
        foreach (var mail in Create(reply.mails))
        {
            OnReceiveMail(mail);
            markRead(mail);
        }
        RefreshReddot();
    }
}
