using DataCenter;

namespace Realm;

public sealed partial class WalletFeature
{
    private readonly Dictionary<EStuffType, Action<Player, StuffData>> _givers = [];

    /// <summary>Sets who gives a kind of reward that isn't kept in the wallet, such as soldiers or commanders.</summary>
    public void Handle(EStuffType kind, Action<Player, StuffData> give) => _givers[kind] = give;

    /// <summary>Gives the rewards that rows name, `times` times, and returns what the player got, for the reply.</summary>
    public List<StuffData> Reward(Player player, IEnumerable<IStuff> rows, long times = 1)
    {
        var stuff = Resolve(player, rows, times);
        Give(player, stuff);
        return stuff;
    }

    /// <summary>
    /// Works out what rows give to this player, without giving it: makes the random draws, picks the reward for the player's civilization,
    /// and opens boxes that aren't items.
    /// </summary>
    public List<StuffData> Resolve(Player player, IEnumerable<IStuff> rows, long times = 1) =>
        Merge(rows.SelectMany(row => Resolve(player, row.StuffType, row.StuffId, row.StuffAmount * times)));

    /// <summary>
    /// Mails rewards that the player has earned or paid for, but not claimed in time. Those of one day come in one mail, and so do all that
    /// come while the player is away. Later ones get a new mail, since a mail keeps its place in the list.
    /// </summary>
    public void MailUnclaimed(Player player, IEnumerable<IStuff> rows)
    {
        var rewards = Resolve(player, rows);
        if (rewards.Count == 0)
            return;
        var (today, lastSeen) = (Realm.Now.UtcDateTime.Date, player.Part<Character>().LastSeen);
        var letter = player
            .Part<Mailbox>()
            .Mails.FindLast(static mail => mail is { contentsType: EMailContentsType.GotOnTimeReward, isRewarded: false });
        if (letter is null || letter.sendTime < today && letter.sendTime < lastSeen)
        {
            Realm.Mail.SendNotice(
                player,
                new("From the royal post", "왕립 우체국에서"),
                new("Rewards you have earned", "받지 않은 보상"),
                new("They were not claimed in time, so we have kept them for you.", "기간 안에 받지 않으신 보상을 보관해 두었습니다."),
                rewards,
                EMailContentsType.GotOnTimeReward
            );
            return;
        }
        letter.rewards = Merge([.. letter.rewards, .. rewards]);
        letter.sendTime = Realm.Now.UtcDateTime;
        letter.isRead = false;
        Realm.Mail.Show(player, letter);
    }

    /// <summary>Gives things of any kind. They count as earned, for quests.</summary>
    public void Give(Player player, IEnumerable<StuffData> stuff)
    {
        var all = stuff.ToList();
        Change(player, all, sign: 1);
        Raise(player, DeedKind.Earned, all);
    }

    /// <summary>Gives things without counting them as earned.</summary>
    public void Refund(Player player, IEnumerable<StuffData> stuff) => Change(player, stuff, sign: 1);

    /// <summary>Takes things without counting them as spent.</summary>
    public void Lose(Player player, IEnumerable<StuffData> stuff) => Change(player, stuff, sign: -1);

    /// <summary>Makes one random draw: picks a pouch by its weight, and then a reward of that pouch by its weight.</summary>
    public IEnumerable<StuffData> Draw(Player player, string gachaId)
    {
        var pouch = Pick(Realm.Tables.Gacha.GetDataNode(gachaId)?.GachaDataList, one => one.Prob)?.RefNodeBy_GachaPouchId();
        var drawn = Pick(pouch?.GachaPouchDataList, one => one.Prob);
        return drawn is null ? [] : Resolve(player, drawn.StuffType, drawn.StuffId, drawn.StuffAmount);
    }

    private IEnumerable<StuffData> Resolve(Player player, EStuffType type, string id, long amount)
    {
        if (Realm.ToStuff(type, id, amount) is { } stuff)
            return [stuff];
        switch (type)
        {
            case EStuffType.Gacha:
                return Enumerable.Range(0, (int)amount).SelectMany(_ => Draw(player, id));
            case EStuffType.Box when Realm.Tables.Box.GetDataNode(id) is { } box:
                return Resolve(player, [.. box.BoxDataList, .. box.AllianceGiftDataList], amount);
            case EStuffType.CivilizationReward when OfCivilization(player, id) is { } own:
                return Resolve(player, own.StuffType, own.StuffId, amount);
            case EStuffType.AllianceCurrency when Enum.TryParse<EAllianceCurrencyType>(id, ignoreCase: true, out var currency):
                return [StuffData.Of(type, (int)currency, amount)];
            case EStuffType.None:
                return [];
            default:
                Realm.Log($"The reward {type} '{id}' is nothing that can be given.");
                return [];
        }
    }

    // The reward is that of the civilization which the player began with.
    private DataCenter.CivilizationReward.StuffNode? OfCivilization(Player player, string id)
    {
        var character = player.Part<Character>();
        var civilization = character.FirstCivilization ?? character.Civilization;
        return Realm.Tables.CivilizationReward.GetDataNode(id)?.GetRewardNode(civilization)?.StuffNode;
    }

    /// <summary>Picks one of the choices at random, by their weights. Returns null when there are none.</summary>
    public T? Pick<T>(T[]? choices, Func<T, int> weight)
        where T : class
    {
        var roll = Realm.Random.Next(choices?.Sum(weight) ?? 0);
        foreach (var choice in choices ?? [])
        {
            roll -= weight(choice);
            if (roll < 0)
                return choice;
        }
        return null;
    }

    // Adds up equal things. Each commander stays an entry of its own, since one that the player has already is exchanged for statues.
    private static List<StuffData> Merge(IEnumerable<StuffData> stuff) =>
        [
            .. stuff
                .Select((one, place) => (Stuff: one, Apart: one.type == EStuffType.Commander ? place : 0))
                .GroupBy(one => (one.Stuff.type, one.Stuff.templateId, one.Apart), one => one.Stuff.amount)
                .Select(same => StuffData.Of(same.Key.type, same.Key.templateId, same.Sum())),
        ];

    private void Raise(Player player, DeedKind kind, IEnumerable<StuffData> stuff)
    {
        foreach (var one in stuff)
        {
            var subject = one.type switch
            {
                EStuffType.Currency when one.templateId == (int)ECurrencyType.Gem_Free => nameof(ECurrencyType.Gem),
                EStuffType.Currency => ((ECurrencyType)one.templateId).ToString(),
                EStuffType.Point => ((EPointType)one.templateId).ToString(),
                EStuffType.Item => Realm.Tables.ItemNormal.GetDataNodeByIndex(one.templateId)?.Id,
                _ => null,
            };
            if (subject is not null)
                Realm.Raise(player, kind, one.amount, subject);
        }
    }
}
