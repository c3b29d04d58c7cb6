using DataCenter;

namespace Verdanth;

/// <summary>Creates mails from the server's records, creates drafts, and has other small helpers for mails.</summary>
public static class MailUtil
{
    public static int GetMailTitleLimit() => EGeneralSetting.MailTitleLimit.GetNodeValue();

    public static int GetMailBodyLimit() => EGeneralSetting.MailBodyLimit.GetNodeValue();

    public static int GetRecentMailCountLimit() => EGeneralSetting.RecentMailCountLimit.GetNodeValue();

    /// <summary>Returns the player's name with the alliance's tag before it, as plain text for a label.</summary>
    public static string GetMailUserAllianceFullName(string? allianceInitial, string name) =>
        Markup.Literal(AllianceUtil.GetFullName(allianceInitial, name));

    public static string GetMailUserAllianceFullName(MailUserInfo user) => GetMailUserAllianceFullName(user.allianceInitial, user.name);

    public static MailUserInfo ToMailUserInfo(ProfileData profile) =>
        new()
        {
            socialId = profile.socialId,
            characterId = profile.characterId,
            name = profile.characterName,
            characterImage = profile.characterImage,
            allianceInitial = profile.allianceInitial,
            allianceName = profile.allianceName,
        };

    /// <summary>Adds up the amounts of equal rewards. Returns new records, in the order in which each reward first occurs.</summary>
    public static List<StuffData> MergeSameReward(IEnumerable<StuffData> rewards) =>
        [
            .. rewards
                .GroupBy(static one => (one.type, one.templateId))
                .Select(static same => StuffData.Of(same.Key.type, same.Key.templateId, same.Sum(static one => one.amount))),
        ];

    /// <summary>Sorts rewards: first items, in the order of the bag, then everything else, with currencies last.</summary>
    public static List<StuffData> SortMailRewards(IEnumerable<StuffData> rewards) =>
        [
            .. rewards
                .OrderBy(static one => one.type != EStuffType.Item)
                .ThenBy(static one => one.type == EStuffType.Currency)
                .ThenBy(static one => ItemOf(one)?.InventoryCategory)
                .ThenBy(static one => ItemOf(one)?.Order)
                .ThenBy(static one => one.templateId),
        ];

    /// <summary>Turns table rows into rewards of a mail, with their amounts multiplied by `times`.</summary>
    public static IEnumerable<StuffData> ToRewards(IEnumerable<IStuff> rows, long times = 1) =>
        rows.Select(row => Stuff.ToRecord(DataContext.Tables.CustomLoaders.Loaders, row.StuffType, row.StuffId, row.StuffAmount * times))
            .OfType<StuffData>();

    /// <summary>Returns the template id of the object at a fixed spot of a map; 0 when there is no such spot.</summary>
    public static int GetSpawnId(int mapIndex, EFieldObjectType type, int spotTemplateId) =>
        FieldMapResource
            .GetStaticSpotGroupNode(mapIndex, type)
            ?.SpotDataList.FirstOrDefault(spot => spot.TemplateId == spotTemplateId)
            ?.SpawnId
        ?? 0;

    /// <summary>Creates a mail from the server's record. Returns null for a kind or a category that the game does not know.</summary>
    public static MailDataBase? CreateMailData(MailData record)
    {
        if (
            record.category is < 0 or >= EMailCategory.Max
            || CreateMailData(record.contentsType, record.category, isTemporaryMail: false) is not { } mail
        )
            return null;
        mail.MailId = record.mailId;
        mail.DateTime = record.sendTime;
        mail.IsRead = record.isRead;
        mail.IsRewarded = record.isRewarded;
        mail.InteractState = (InteractedState)record.isInteracted;
        mail.SetMailRewards(record.rewards);
        mail.MailSummaryDataString = record.contents;
        return mail;
    }

    /// <summary>Creates a draft, which belongs to the tab of letters. `draftId` comes from `MailManager.NewDraftId`.</summary>
    public static MailDataBase CreateTemporaryMailData(
        long draftId,
        EMailContentsType contentsType,
        string title,
        string body,
        List<MailUserInfo> pinnedRecipients,
        List<MailUserInfo> recipients,
        bool isReply
    )
    {
        var mail = CreateMailData(contentsType, EMailCategory.Personal, isTemporaryMail: true)!;
        mail.MailId = draftId;
        mail.DateTime = TimeUtil.Now;
        mail.IsRead = true;
        mail.TemporaryPinnedRecipientsList = pinnedRecipients;
        mail.TemporaryRecipientsList = recipients;
        mail.MailSummaryDataString = MakeTemporaryMailDataString(title, pinnedRecipients.Union(recipients), isReply);
        mail.MailDetailDataString = SchemaJson.Write(new PersonalMailDetailSchema { mainText = body });
        return mail;
    }

    private static string MakeTemporaryMailDataString(string title, IEnumerable<MailUserInfo> recipients, bool isReply)
    {
        var me = MyCharacterContextManager.Instance;
        var sender = new MailUserInfo
        {
            characterId = me.CharacterId,
            name = me.MyCharacterContextData?.Name ?? "",
            characterImage = (byte)me.ProfileImageIndex,
            allianceInitial = AllianceManager.Instance.Info.Initial,
        };
        return SchemaJson.Write(
            new PersonalMailSchema
            {
                title = title,
                isReply = isReply,
                sender = sender,
                receivers = [.. recipients],
            }
        );
    }

    private static MailDataBase? CreateMailData(EMailContentsType contentsType, EMailCategory category, bool isTemporaryMail)
    {
        var mail = MailKinds.Create(contentsType);
        mail?.SetData(contentsType, category, isTemporaryMail);
        mail?.InitMailViewModel();
        return mail;
    }

    private static DataCenter.ItemNormal.DataNode? ItemOf(StuffData one) =>
        one.type == EStuffType.Item ? DataContext.Tables.ItemNormal.GetDataNodeByIndex(one.templateId) : null;
}
