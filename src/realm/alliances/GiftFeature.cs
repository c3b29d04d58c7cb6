/*
 * Keeps each player's list of alliance gifts and the alliance's gift points. Send puts separate
 * copies into the lists of the alliance's players; opening one draws its reward at the current
 * gift level and adds points to the alliance, which may raise that level. GiftsOf is the way to a
 * player's list and drops outdated gifts on each access, so no timer is needed. A gift has two age
 * limits: past the first it can no longer be opened, past the second it disappears.
 */
using DataCenter;
using static NetworkMessage.EResultCS;

namespace Realm;

/// <summary>
/// What one member wins or buys brings every member a gift. Opened gifts raise the alliance's gift level, which makes gifts worth more.
/// </summary>
public sealed class GiftFeature : Feature
{
    /// <summary>
    /// Limits the gifts that one call of Send gives each player, not the length of a player's list.
    /// </summary>
    private const int MostGifts = 100;

    private AllianceFeature Alliances => Realm.Alliances;

    protected override void Begin()
    {
        Alliances.Welcoming += (player, alliance) =>
        {
            player.Send(new SC_INIT_ALLIANCE_GIFT_SYNC_DATA { datas = GiftsOf(player) });
            player.Send(new SC_ALLIANCE_GIFT_GET_EXP { exp = alliance.GiftExp });
        };
        // Opened and unopened gifts are both lost on leaving. Members who are not players have no
        // list, so nothing happens for them.
        Alliances.Left += (_, characterId, _) => Realm.People.PlayerOf(characterId)?.Part<AllianceShare>().Gifts.Clear();
        // Lets any reward paid through the wallet contain alliance gifts, which then go to the
        // whole alliance instead of the receiver alone.
        Realm.Wallet.Handle(EStuffType.AllianceGift, (player, gift) => Give(player, gift));
        On<CS_ALLIANCE_GIFT_GET_EXP>((player, _) => player.Send(new SC_ALLIANCE_GIFT_GET_EXP { exp = Alliances.Of(player)?.GiftExp ?? 0 }));
        On<CS_ALLIANCE_GIFT_RECEIVE_BY_ID>(OpenOne);
        On<CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE>(OpenAll);
        On<CS_ALLIANCE_GIFT_DELETE_BY_TYPE>(Delete);
        Command("AllianceGift", (Player player, int template, int count) => Send(Alliances.Of(player) ?? new(), template, count));
    }

    public int LevelOf(Alliance alliance) => LevelOf(Realm.Tables, alliance.GiftExp);

    /// <summary>Returns the gift level that is reached with these points, which opened gifts give.</summary>
    public static int LevelOf(DataTables tables, long points)
    {
        // Each row's need is counted from the level before, not from zero. With needs of 100 and
        // 200, 250 points leave 150 after the first row and stop at the second; exactly 100 also
        // reach the second. Points beyond all rows give the last level. The rows must be in
        // ascending order.
        var left = points;
        var levels = tables.AllianceGiftLevel.DataList;
        foreach (var row in levels)
        {
            if (left < row.RequiredExp)
                return row.GiftLevel;
            left -= row.RequiredExp;
        }
        return levels[^1].GiftLevel;
    }

    /// <summary>
    /// Gives gifts to every member of the player's alliance. A player without an alliance gets what is in them, as at the first gift level.
    /// </summary>
    public void Give(Player player, StuffData gift, string buyer = "", int packageTemplateId = 0)
    {
        if (Alliances.Of(player) is { } alliance)
            Send(alliance, gift.templateId, gift.amount, buyer, packageTemplateId);
        else if (Realm.Tables.AllianceGift.GetDataNodeByIndex(gift.templateId) is { } row)
            Realm.Wallet.Reward(player, DrawAt(row, LevelOf(Realm.Tables, points: 0)), gift.amount);
    }

    /// <summary>Gives every member gifts of one kind. A gift that came with a package names the package and its buyer.</summary>
    public void Send(Alliance alliance, int templateId, long count = 1, string buyer = "", int packageTemplateId = 0)
    {
        // An unknown template is ignored without a reply.
        if (Realm.Tables.AllianceGift.GetDataNodeByIndex(templateId) is not { } row)
            return;
        foreach (var player in Alliances.PlayersOf(alliance))
        {
            // Each player gets new objects with their own ids, because opening a gift writes its
            // reward into the object. The count is held between 0 and 100, so 250 becomes 100 and
            // a negative count gives none.
            var fresh = Enumerable
                .Range(0, (int)Math.Clamp(count, 0, MostGifts))
                .Select(_ => new AllianceGiftData
                {
                    id = Realm.NextId().objectId,
                    type = row.AllianceGiftType,
                    stuffTemplateId = templateId,
                    createTime = Realm.Now.UtcDateTime,
                    customerName = buyer,
                    packageTemplateId = packageTemplateId,
                })
                .ToList();
            GiftsOf(player).AddRange(fresh);
            player.Send(new SC_ALLIANCE_GIFT_SYNC_DATA { datas = fresh });
        }
    }

    /// <summary>
    /// The setting is in milliseconds.
    /// </summary>
    private bool IsOlderThan(AllianceGiftData gift, EAllianceSetting age) =>
        gift.createTime.AddMilliseconds(Alliances.Setting(age)) < Realm.Now.UtcDateTime;

    /// <summary>
    /// Returns the player's own list and not a copy, so adding to it or removing from it changes
    /// what the player has.
    /// </summary>
    private List<AllianceGiftData> GiftsOf(Player player)
    {
        var gifts = player.Part<AllianceShare>().Gifts;
        gifts.RemoveAll(gift => IsOlderThan(gift, EAllianceSetting.AllianceGiftDeleteTime));
        return gifts;
    }

    /// <summary>
    /// Whether a gift was opened is checked before its age, so an opened gift that is also too old
    /// is reported as already received.
    /// </summary>
    private EResultCS Check(AllianceGiftData? gift) =>
        gift switch
        {
            null => FailedAllianceGiftNotExist,
            { isReceived: true } => FailedAllianceGiftAlreadyReceived,
            _ => IsOlderThan(gift, EAllianceSetting.AllianceGiftExpireTime) ? FailedAllianceGiftExpired : Success,
        };

    private void OpenOne(Player player, CS_ALLIANCE_GIFT_RECEIVE_BY_ID message)
    {
        var gift = GiftsOf(player).Find(one => one.id == message.id);
        var result = Check(gift);
        if (result == Success)
            Open(player, [gift!]);
        // Sent after Open, so that the gift in the reply already carries its reward.
        player.Send(new SC_ALLIANCE_GIFT_RECEIVE_BY_ID { result = result, data = gift ?? new() });
    }

    private void OpenAll(Player player, CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE message)
    {
        // The new list holds the same gift objects, so the rewards set by Open appear in the
        // reply.
        var gifts = GiftsOf(player).FindAll(one => one.type == message.type && Check(one) == Success);
        if (gifts.Count > 0)
            Open(player, gifts);
        player.Send(
            new SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE { result = gifts.Count > 0 ? Success : FailedAllianceGiftNothingToReceive, datas = gifts }
        );
    }

    /// <summary>
    /// Expects gifts that passed Check and a player in an alliance.
    /// </summary>
    private void Open(Player player, List<AllianceGiftData> gifts)
    {
        var alliance = Alliances.Of(player)!;
        // Read once before the loop, so all gifts opened together are drawn at the same level even
        // if their points raise it midway.
        var level = LevelOf(alliance);
        foreach (var gift in gifts)
        {
            var row = Realm.Tables.AllianceGift.GetDataNodeByIndex(gift.stuffTemplateId)!;
            // Without a draw for this level the gift gets an empty reward, which is left out of
            // the payment below but still marks the gift as opened and earns points.
            gift.reward = Realm.Wallet.Resolve(player, DrawAt(row, level)).FirstOrDefault() ?? new StuffData();
            gift.isReceived = true;
            alliance.GiftExp += row.ConstantRewardNode.AllianceGiftPoint;
        }
        Realm.Wallet.Give(player, gifts.Select(static gift => gift.reward).Where(static reward => reward.amount > 0));
        // The alliance's shown level is updated only when it has changed, not for each gift.
        if (LevelOf(alliance) != level)
            Alliances.Update(alliance, new AlliancePresentLevelUpdateData { presentLevel = LevelOf(alliance) });
        Realm.Raise(player, DeedKind.GiftOpened, gifts.Count);
    }

    // Returns the random draw that a gift holds at this gift level.
    private static IEnumerable<IStuff> DrawAt(DataCenter.AllianceGift.DataNode gift, int level) =>
        gift.RandomRewardList.Where(one => one.LevelMin <= level && level <= one.LevelMax).Take(1);

    /// <summary>
    /// Removes only gifts of this type that are opened or expired. Those that can still be opened
    /// stay.
    /// </summary>
    private void Delete(Player player, CS_ALLIANCE_GIFT_DELETE_BY_TYPE message)
    {
        var gone = GiftsOf(player).FindAll(one => one.type == message.type && Check(one) != Success);
        GiftsOf(player).RemoveAll(gone.Contains);
        player.Send(
            new SC_ALLIANCE_GIFT_DELETE_BY_TYPE
            {
                type = message.type,
                result = gone.Count > 0 ? Success : FailedAllianceGiftNothingToDelete,
                ids = gone.ConvertAll(static gift => gift.id),
            }
        );
    }
}
