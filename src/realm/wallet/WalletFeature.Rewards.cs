using DataCenter;
using NetworkMessage;

namespace Realm;

public sealed partial class WalletFeature
{
    private readonly Dictionary<EStuffType, Action<Player, StuffData>> _givers = [];

    /// <summary>Names who gives a kind of reward that does not lie in the wallet: soldiers, commanders, an alliance's things.</summary>
    public void Handle(EStuffType kind, Action<Player, StuffData> give) => _givers[kind] = give;

    /// <summary>Pays whatever rows name as a reward, so many times, and returns what the player got, for the reply.</summary>
    public List<StuffData> Reward(Player player, IEnumerable<IStuff> rows, long times = 1)
    {
        var stuff = Resolve(player, rows, times);
        Give(player, stuff);
        return stuff;
    }

    /// <summary>
    /// What rows come to for this player, without giving it: draws are drawn, the civilization's reward is chosen, and a box that is no
    /// item is opened.
    /// </summary>
    public List<StuffData> Resolve(Player player, IEnumerable<IStuff> rows, long times = 1) =>
        Merge(rows.SelectMany(row => Resolve(player, row.StuffType, row.StuffId, row.StuffAmount * times)));

    /// <summary>
    /// Mails what was earned or paid for and not claimed while there was time. It all gathers in one letter until the player takes it.
    /// </summary>
    public void MailUnclaimed(Player player, IEnumerable<IStuff> rows)
    {
        var rewards = Resolve(player, rows);
        if (rewards.Count == 0)
            return;
        var letter = player
            .Part<Mailbox>()
            .Mails.Find(static mail => mail is { contentsType: EMailContentsType.GotOnTimeReward, isRewarded: false });
        if (letter is null)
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

    /// <summary>Gives things of every kind, as something earned.</summary>
    public void Give(Player player, IEnumerable<StuffData> stuff)
    {
        var all = stuff.ToList();
        Change(player, all, sign: 1);
        Raise(player, DeedKind.Earned, all);
    }

    /// <summary>Gives things that do not count as earned.</summary>
    public void Refund(Player player, IEnumerable<StuffData> stuff) => Change(player, stuff, sign: 1);

    /// <summary>Takes what the player has not spent himself.</summary>
    public void Lose(Player player, IEnumerable<StuffData> stuff) => Change(player, stuff, sign: -1);

    /// <summary>One draw: a pouch by its weight, then one of the pouch's things by its weight.</summary>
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

    private DataCenter.CivilizationReward.StuffNode? OfCivilization(Player player, string id) =>
        Realm
            .Tables.CivilizationReward.GetDataNode(id)
            ?.RewardList.FirstOrDefault(one => one.CivilizationType == player.Part<Character>().Civilization)
            ?.StuffNode;

    /// <summary>One of them, by their weights; null when there is none.</summary>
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

    // Commanders stay single: each one that is owned already turns into statues.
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
