using DataCenter;

namespace Realm;

/// <summary>Players' currencies, points and items: shown at the login, earned and spent.</summary>
public sealed partial class WalletFeature : Feature
{
    /// <summary>What a new player begins with. `Plenty` takes the place of `Amount` in realms without `IsTrueToLife`.</summary>
    internal static readonly (ECurrencyType Type, long Amount, long Plenty)[] FirstCurrencies =
    [
        (ECurrencyType.Food, 3_000, 12_000),
        (ECurrencyType.Wood, 3_000, 12_000),
        (ECurrencyType.Stone, 1_500, 6_000),
        (ECurrencyType.Gold, 1_000, 3_000),
        (ECurrencyType.Gem, 0, 0),
        (ECurrencyType.Gem_Free, 50, 300),
        (ECurrencyType.IndividualCredit, 0, 0),
    ];
    private const long FirstActionPoints = 100;

    /// <summary>
    /// What a grown city begins with. The amounts leave enough for some research and for healing soldiers after the next building is paid.
    /// </summary>
    internal static readonly (ECurrencyType Type, long Amount, long Plenty)[] GrownCurrencies =
    [
        (ECurrencyType.Food, 14_000_000, 100_000_000),
        (ECurrencyType.Wood, 21_000_000, 100_000_000),
        (ECurrencyType.Stone, 5_000_000, 100_000_000),
        (ECurrencyType.Gold, 1_500_000, 100_000_000),
        (ECurrencyType.Gem_Free, 1_000, 50_000),
    ];

    // How many of each item a grown city begins with; `PlentyOfItems` in realms without `IsTrueToLife`.
    private const long GrownItems = 3;
    private const long PlentyOfItems = 20;

    /// <summary>The most that a player can have of anything, so that sums never overflow.</summary>
    public const long Most = 2_000_000_000;

    protected override void Begin()
    {
        Command(
            "CurrencyCreate",
            (Player player, ECurrencyType type, long amount) => Create(player, EStuffType.Currency, type.ToString(), amount)
        );
        Command("PointCreate", (Player player, EPointType type, long amount) => Create(player, EStuffType.Point, type.ToString(), amount));
        Command("CommanderCreate", (Player player, int template) => Create(player, EStuffType.Commander, CommanderId(template), 1));
        Command("ItemCreate", (Player player, string id, long amount) => Create(player, EStuffType.Item, id, amount));
    }

    private string CommanderId(int template) => Realm.Tables.CommanderBasic.GetDataNodeByIndex(template)?.Id ?? $"{template}";

    private void Create(Player player, EStuffType type, string id, long amount)
    {
        if (Realm.ToStuff(type, id, amount) is not { } stuff)
            throw new CommandRefused($"There is no {type} '{id}'.");
        Refund(player, [stuff]);
    }

    public override void Grow(Player player)
    {
        var isTrue = Realm.Options.IsTrueToLife;
        foreach (var (type, amount, plenty) in GrownCurrencies)
            player.Part<Wallet>().Currencies[type] = isTrue ? amount : plenty;
        // With `IsTrueToLife`, items above the normal rarity are left out: they were used while the city grew.
        foreach (var item in Realm.Tables.ItemNormal.DataList)
            if (
                (
                    item.ItemType is EItemType.Accelerate or EItemType.Buff
                    || item is { RewardTypeInfoNode: not null, GroupId: not "Package" }
                ) && !(isTrue && item.Rarity > EItemRarity.Normal)
            )
                AddItem(player, item.TemplateId, isTrue ? GrownItems : PlentyOfItems);
    }

    public override void Create(Player player)
    {
        var wallet = player.Part<Wallet>();
        foreach (var (type, amount, plenty) in FirstCurrencies)
            wallet.Currencies[type] = Realm.Options.IsTrueToLife ? amount : plenty;
        for (var type = EPointType.ActionPoint; type < EPointType.Count; type++)
            wallet.Points[type] = new PointData
            {
                type = type,
                amount = type == EPointType.ActionPoint ? FirstActionPoints : CountOfNewDay(type) ?? 0,
                lastChargeTime = Realm.Now.UtcDateTime,
            };
        // The commander among the civilization's gifts is left out here, since the player gets him from a chest in the pub.
        var gifts = Realm.Tables.CivilizationBasic.GetDataNode(player.Part<Character>().Civilization)?.StartStuffList ?? [];
        Reward(player, gifts.Where(static one => one.StuffType != EStuffType.Commander));
    }

    // Sends all currencies and points at once: the client only knows those that the first message contains.
    public override void Login(Player player)
    {
        var wallet = player.Part<Wallet>();
        player.Send(
            new SC_CHANGE_CURRENCY_DATA
            {
                updated = [.. wallet.Currencies.Select(one => new CurrencyData { type = one.Key, amount = one.Value })],
            }
        );
        foreach (var point in wallet.Points.Values)
            Charge(player, point);
        player.Send(new SC_CHANGE_POINT_DATA { updated = [.. wallet.Points.Values] });
        HaveHeard(DailyPointsOf(player));
        player.Send(new SC_INIT_ITEM_DATA { items = [.. wallet.Items.Values] });
    }

    // Midnight may have passed while the client was disconnected.
    public override void Resumed(Player player) => HaveHeard(DailyPointsOf(player));

    public override void NewDay(Player player)
    {
        var begun = new List<PointData>();
        foreach (var point in player.Part<Wallet>().Points.Values)
        {
            if (CountOfNewDay(point.type) is not { } count)
                continue;
            point.amount = count;
            begun.Add(point);
        }
        player.Send(new SC_CHANGE_POINT_DATA { updated = begun });
        // A client that has lost its connection gets the new points only if it comes back.
        if (player is { IsOnline: true, Session.LostAt: null })
            HaveHeard(begun);
    }

    private IEnumerable<PointData> DailyPointsOf(Player player) =>
        player.Part<Wallet>().Points.Values.Where(point => CountOfNewDay(point.type) is not null);

    private int? CountOfNewDay(EPointType type) => Realm.Tables.Point.GetPointDataNode(type)?.GetCountOfNewDay();

    // Dates the daily points to now, since the client knows their new amounts. The client itself resets points from an earlier day.
    private void HaveHeard(IEnumerable<PointData> dailyPoints)
    {
        foreach (var point in dailyPoints)
            point.lastChargeTime = Realm.Now.UtcDateTime;
    }

    /// <summary>Returns the price that rows name, `times` times.</summary>
    public List<StuffData> Price(IEnumerable<IStuff> rows, long times = 1) =>
        [.. rows.Select(row => Realm.ToStuff(row.StuffType, row.StuffId, row.StuffAmount * times)).OfType<StuffData>()];

    /// <summary>Returns Success when the player can pay the price. Equal things in it are added up.</summary>
    public EResultCS Check(Player player, IReadOnlyCollection<StuffData> price)
    {
        if (price.Any(part => part.amount < 0))
            return EResultCS.FailedInsufficientCurrency;
        foreach (var part in Merge(price))
            if (Amount(player, part) < part.amount)
                return part.type == EStuffType.Item ? EResultCS.FailedInsufficientItem : EResultCS.FailedInsufficientCurrency;
        return EResultCS.Success;
    }

    /// <summary>Takes the whole price, or nothing when the player can't pay it.</summary>
    public EResultCS Pay(Player player, IReadOnlyCollection<StuffData> price)
    {
        var result = Check(player, price);
        if (result != EResultCS.Success)
            return result;
        Change(player, price, sign: -1);
        Raise(player, DeedKind.Spent, price);
        return result;
    }

    public EResultCS PayGems(Player player, long gems) => Pay(player, [StuffData.Of(ECurrencyType.Gem, gems)]);

    /// <summary>
    /// Finishes something at once: takes what the player has of the price, and gems for what is missing and for the time. Missing goods are
    /// bought in whole packs, and the player keeps what is left of them.
    /// </summary>
    public EResultCS PayAtOnce(Player player, IReadOnlyCollection<StuffData> price, long seconds)
    {
        var gems = InstantPacks.PriceOfTime(Realm.Tables, seconds);
        var owned = new List<StuffData>();
        var left = new List<StuffData>();
        foreach (var part in price)
        {
            var lack = Math.Max(0, part.amount - Amount(player, part));
            if (lack > 0 && part.type == EStuffType.Currency)
            {
                var packs = InstantPacks.PacksOfCurrency(Realm.Tables, ((ECurrencyType)part.templateId).ToString(), lack);
                gems = InstantPacks.Sum(gems, packs.Gems);
                left.Add(StuffData.Of(part.type, part.templateId, packs.Amount - lack));
            }
            else if (lack > 0)
            {
                var item = Realm.Tables.ItemNormal.GetDataNodeByIndex(part.templateId)?.Id ?? "";
                gems = InstantPacks.Sum(gems, InstantPacks.PriceOfItem(Realm.Tables, item, lack));
            }
            if (part.amount > lack)
                owned.Add(StuffData.Of(part.type, part.templateId, part.amount - lack));
        }
        owned.Add(StuffData.Of(ECurrencyType.Gem, gems));
        var result = Pay(player, owned);
        if (result != EResultCS.Success)
            return result;
        Refund(player, left);
        Realm.Raise(player, DeedKind.Accelerated, seconds);
        return result;
    }

    private void Change(Player player, IEnumerable<StuffData> stuff, int sign)
    {
        var currencies = new HashSet<ECurrencyType>();
        foreach (var part in stuff)
        {
            if (part.amount == 0)
                continue;
            if (part.type == EStuffType.Item)
                AddItem(player, part.templateId, sign * part.amount);
            else if (part.type == EStuffType.Currency)
                Change(player.Part<Wallet>(), (ECurrencyType)part.templateId, sign * part.amount, currencies);
            else if (part.type == EStuffType.Point)
                ChangePoint(player, (EPointType)part.templateId, sign * part.amount);
            else if (_givers.TryGetValue(part.type, out var give))
                give(player, part);
            else
                Realm.Log($"No feature gives a reward of the kind {part.type}.");
        }
        if (currencies.Count > 0)
            player.Send(
                new SC_CHANGE_CURRENCY_DATA
                {
                    updated =
                    [
                        .. currencies.Select(type => new CurrencyData { type = type, amount = player.Part<Wallet>().Currencies[type] }),
                    ],
                }
            );
    }

    public bool TakeItem(Player player, int templateId, long count) =>
        count > 0 && Pay(player, [StuffData.Of(EStuffType.Item, templateId, count)]) == EResultCS.Success;

    /// <summary>Returns how much the player has of a currency, a point or an item. For gems it includes the free ones.</summary>
    public long Amount(Player player, StuffData part)
    {
        var wallet = player.Part<Wallet>();
        return part.type switch
        {
            EStuffType.Item => wallet.Items.GetValueOrDefault(part.templateId)?.amount ?? 0,
            EStuffType.Point => wallet.Points.TryGetValue((EPointType)part.templateId, out var point) ? Charge(player, point).amount : 0,
            EStuffType.Currency when (ECurrencyType)part.templateId == ECurrencyType.Gem => wallet.Currencies[ECurrencyType.Gem]
                + wallet.Currencies[ECurrencyType.Gem_Free],
            EStuffType.Currency => wallet.Currencies.GetValueOrDefault((ECurrencyType)part.templateId),
            _ => 0,
        };
    }

    // Free gems are spent before bought ones.
    private static void Change(Wallet wallet, ECurrencyType type, long amount, HashSet<ECurrencyType> changed)
    {
        if (type == ECurrencyType.Gem && amount < 0)
        {
            var free = Math.Min(-amount, wallet.Currencies[ECurrencyType.Gem_Free]);
            wallet.Currencies[ECurrencyType.Gem_Free] -= free;
            changed.Add(ECurrencyType.Gem_Free);
            amount += free;
        }
        wallet.Currencies[type] = Math.Min(Most, wallet.Currencies.GetValueOrDefault(type) + amount);
        changed.Add(type);
    }

    /// <summary>Returns the number up to which these points grow by themselves, with the player's bonus.</summary>
    public long MostPoints(Player player, EPointType type) =>
        (Realm.Tables.Point.GetPointDataNode(type)?.MaxChargeCount ?? 0) + (long)BonusOf(player, type, "PointMaxChargeCountBonus");

    private float BonusOf(Player player, EPointType type, string bonus) =>
        type == EPointType.ActionPoint ? Realm.Stats.Of(player).GetTotal($"{type}_{bonus}") : 0;

    // Adds the points that have grown by themselves since the last call.
    private PointData Charge(Player player, PointData point)
    {
        if (Realm.Tables.Point.GetPointDataNode(point.type) is not { IsAutoCharge: true, AutoChargeCount: > 0 and var plainRate })
            return point;
        var perSecond = TroopRules.Increase(Realm.Stats.Of(player), plainRate, BonusOf(player, point.type, "PointAutoChargeCountBonus"));
        var most = MostPoints(player, point.type);
        var grown = (long)((Realm.Now.UtcDateTime - point.lastChargeTime).TotalSeconds * perSecond);
        // Points at their maximum start growing again only when some are spent.
        if (point.amount + grown >= most)
            (point.amount, point.lastChargeTime) = (Math.Max(point.amount, most), Realm.Now.UtcDateTime);
        else
            (point.amount, point.lastChargeTime) = (point.amount + grown, point.lastChargeTime.AddSeconds(grown / perSecond));
        return point;
    }

    private void ChangePoint(Player player, EPointType type, long amount)
    {
        var point = Charge(player, player.Part<Wallet>().Points[type]);
        point.amount = Math.Clamp(point.amount + amount, 0, Most);
        if (CountOfNewDay(type) is not null)
            HaveHeard([point]);
        player.Send(new SC_CHANGE_POINT_DATA { updated = [point] });
    }

    // Changes the number of an item. The client is sent the difference, not the new number.
    private void AddItem(Player player, int templateId, long amount)
    {
        var items = player.Part<Wallet>().Items;
        if (!items.TryGetValue(templateId, out var item))
            items[templateId] = item = new ItemData { itemObjectId = Realm.NextId(), templateId = templateId };
        amount = Math.Min(amount, Most - item.amount);
        if (amount == 0)
            return;
        item.amount += amount;
        if (item.amount <= 0)
            items.Remove(templateId);
        var change = new ItemData
        {
            itemObjectId = item.itemObjectId,
            templateId = templateId,
            amount = Math.Abs(amount),
        };
        player.Send(amount > 0 ? new SC_CHANGE_ITEM_DATA { added = [change] } : new SC_CHANGE_ITEM_DATA { deleted = [change] });
    }
}
