/*
 * Places the resource fields on the map at start, gives each to the alliance whose active claim
 * covers its cell, and turns elapsed time into yield. Two clocks run apart: `Harvest` pays
 * alliance storages from `FieldBook.Since`, while `Reckon` grows a player's `FieldShare` from its
 * own `Since`. Both read the current owner in `_fields`, so they must run before `Assign` changes
 * owners. Shares are worked out only on demand: when land changes, a member leaves, or a player is
 * checked, asks for the list or collects.
 */
using DataCenter;
using FieldRow = DataCenter.FieldObjectAllianceResourceObject.DataNode;

namespace Realm;

/// <summary>
/// Resource fields yield to the alliance whose connected land they lie on. The yield goes into the alliance's storage, and each player in
/// the alliance gets a part of that amount on top.
/// </summary>
internal sealed class FieldFeature : Feature
{
    /// <summary>
    /// Sets only how often storages are paid and players are checked. Yield follows the elapsed
    /// time, so another interval shifts no more than the rounding.
    /// </summary>
    private static readonly TimeSpan HarvestTime = TimeSpan.FromMinutes(6);

    /// <summary>
    /// Filled once in `Begin`. Each field's `allianceId` is the record of its owner that all yield
    /// is worked out from; 0 means no owner.
    /// </summary>
    private readonly List<AllianceResourceObjectData> _fields = [];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        foreach (var spot in Realm.Ground.Spots(EFieldObjectType.AllianceResourceObject))
            if (Realm.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(spot.SpawnId) is { } row)
                Put(row, Ground.PlaceOf(spot));
        // Needs the fields from the loop above, and must come before the first `Harvest`, which
        // would otherwise move the clock on while no field has an owner.
        Assign();
        Realm.Feature<HoldingFeature>().LandChanged += () =>
        {
            // Time up to now belongs to the old owners, so storages and shares are settled before
            // `Assign` hands fields over.
            Harvest();
            Realm.Players.ToList().ForEach(Reckon);
            Assign();
        };
        // Starts the clock at joining, so that time before membership earns nothing. Amounts
        // already in the share stay.
        Realm.Alliances.Joined += (_, characterId) => Realm.People.PlayerOf(characterId)?.Part<FieldShare>().Since = Now;
        // The alliance comes from the event, so the last stretch is reckoned on its fields even if
        // `Alliances.Of` no longer returns it.
        Realm.Alliances.Left += (alliance, characterId, _) =>
        {
            if (Realm.People.PlayerOf(characterId) is { } player)
                Reckon(player, alliance);
        };
        Realm.Alliances.Welcoming += (player, _) =>
        {
            Harvest();
            Realm.Post(() => TellIfFull(player));
        };
        On<CS_ALLIANCE_RESOURCE_LIST_REQUEST>((player, _) => player.Send(Describe(player)));
        On<CS_ALLIANCE_RESOURCE_GET_CURRENCY>(
            (player, _) => player.Send(new SC_ALLIANCE_RESOURCE_GET_CURRENCY { result = Collect(player) })
        );
        Realm.Every(
            HarvestTime,
            () =>
            {
                Harvest();
                Realm.Players.ToList().ForEach(TellIfFull);
            }
        );
    }

    // Gives a grown city's player what an alliance's member gets from the fields in three hours.
    public override void Grow(Player player) => player.Part<FieldShare>().Since = Now.AddHours(-3);

    /// <summary>
    /// Never null as long as a row's `TemplateId` is also the index it is looked up by, since
    /// `Begin` puts only fields that have a row.
    /// </summary>
    private FieldRow RowOf(AllianceResourceObjectData field) =>
        Realm.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(field.templateId)!;

    /// <summary>
    /// For a null alliance the comparison is with null, not 0, so the result is empty and ownerless
    /// fields aren't matched.
    /// </summary>
    private List<AllianceResourceObjectData> FieldsOf(Alliance? alliance) => _fields.FindAll(field => field.allianceId == alliance?.Id);

    private void Put(FieldRow row, System.Numerics.Vector2 place)
    {
        var field = new AllianceResourceObjectData
        {
            type = EFieldObjectType.AllianceResourceObject,
            radius = PlaceFeature.RadiusOf(Realm.Tables, EFieldObjectType.AllianceResourceObject),
            resourceType = row.AllianceResourceObjectType,
            templateId = row.TemplateId,
        };
        Map.Put(field, Realm.NextId().objectId, place);
        _fields.Add(field);
    }

    private void Assign()
    {
        var holders = new Dictionary<TerritoryIndex, long>();
        // Cells of claims that aren't active are left out, so fields on them lose their owner.
        foreach (var claim in Realm.Feature<TerritoryFeature>().Claims.Where(static claim => claim.State == ETerritoryState.Activate))
        foreach (var cell in claim.Flags.GetIndexes())
            holders[cell] = claim.AllianceId;
        foreach (var field in _fields)
        {
            // A cell that nobody holds gives id 0. A field that had no owner and still has none is
            // skipped; a held one is announced again even if its owner is the same, which also
            // refreshes name and symbol.
            var holder = Realm.Alliances.Find(holders.GetValueOrDefault(TerritoryFeature.CellAt(field.position)));
            if (holder is null && field.allianceId == 0)
                continue;
            field.allianceId = holder?.Id ?? 0;
            (field.allianceInitial, field.allianceName, field.symbol) = (
                holder?.Initial ?? "",
                holder?.Name ?? "",
                holder?.Symbol ?? new()
            );
            Map.Sight.Tell(
                new UpdateAllianceResourceObjectData
                {
                    objectId = field.objectId,
                    serverId = field.serverId,
                    allianceId = field.allianceId,
                    allianceInitial = field.allianceInitial,
                    allianceName = field.allianceName,
                    symbol = field.symbol,
                }
            );
        }
    }

    private void Harvest()
    {
        var book = Realm.Part<FieldBook>();
        // The first call ever only starts the clock. A second call at the same instant pays
        // nothing, so callers may harvest freely.
        var time = book.Since == default ? TimeSpan.Zero : Now - book.Since;
        book.Since = Now;
        if (time == TimeSpan.Zero)
            return;
        // The elapsed time becomes a number of periods by which each amount is multiplied: 100 a
        // period over 0.25 periods pays 25.
        var periods = TerritoryRules.GetPeriods(Realm.Tables, time);
        foreach (var alliance in Realm.Alliances.All)
        foreach (var part in TreasuryFeature.Price(FieldsOf(alliance).Select(field => RowOf(field).TerritoryEarningDataNode)))
            Realm.Feature<TreasuryFeature>().Earn(alliance, part.type, (long)Math.Round(part.amount * periods));
    }

    // Returns what the alliance's fields yield in each period, by the currency that members get their share in.
    private Dictionary<ECurrencyType, long> EarningsOf(Alliance? alliance) =>
        FieldsOf(alliance)
            .Select(RowOf)
            .Where(static row => TerritoryRules.GetBonusCurrency(row) is not null)
            .GroupBy(static row => TerritoryRules.GetBonusCurrency(row)!.Value)
            .ToDictionary(static kind => kind.Key, static kind => kind.Sum(static row => (long)row.TerritoryEarningDataNode.StuffAmount));

    private void Reckon(Player player) => Reckon(player, Realm.Alliances.Of(player));

    private void Reckon(Player player, Alliance? alliance)
    {
        var share = player.Part<FieldShare>();
        var time = share.Since == default ? TimeSpan.Zero : Now - share.Since;
        // Writes an entry for each currency the fields yield, even when no time has passed;
        // `TellIfFull` relies on that. Other currencies keep their amounts.
        foreach (var (currency, earning) in EarningsOf(alliance))
            share.Amounts[currency] = TerritoryRules.GrowBonus(Realm.Tables, share.Amounts.GetValueOrDefault(currency), earning, time);
        share.Since = Now;
    }

    private bool MayCollect(Player player) =>
        Realm.People.Describe(player).TempleLevel >= Realm.Alliances.Setting(EAllianceSetting.TerritoryBonusCurrencyGetCityLevel);

    private void TellIfFull(Player player)
    {
        // A player turned away here loses nothing: `Since` stays put, and the next `Reckon` covers
        // the whole stretch.
        if (!MayCollect(player))
            return;
        Reckon(player);
        var amounts = player.Part<FieldShare>().Amounts;
        // The indexer can't fail, because `Reckon` has just written these same currencies. The cap
        // depends on the yield per period, and one full currency is enough for the message.
        if (EarningsOf(Realm.Alliances.Of(player)).Any(one => amounts[one.Key] >= TerritoryRules.GetBonusCap(Realm.Tables, one.Value)))
            player.Send(new SC_ALLIANCE_RESOURCE_MAX_CURRENCY { isMax = true });
    }

    private SC_ALLIANCE_RESOURCE_LIST_REQUEST Describe(Player player)
    {
        Reckon(player);
        var counts = FieldsOf(Realm.Alliances.Of(player)).CountBy(static field => field.templateId);
        return new()
        {
            personalCurrencyData =
            [
                .. player.Part<FieldShare>().Amounts.Select(static one => new CurrencyData { type = one.Key, amount = (long)one.Value }),
            ],
            allianceResourceCountData =
            [
                .. counts.Select(static one => new AllianceResourceCountData { templateId = one.Key, count = one.Value }),
            ],
        };
    }

    private EResultCS Collect(Player player)
    {
        if (Realm.Alliances.Of(player) is null)
            return EResultCS.FailedAllianceNotJoined;
        if (!MayCollect(player))
            return EResultCS.FailedTerritoryBonusCurrencyGetCityLevel;
        // Brings the share up to now and moves `Since`, so that after the clearing below growth
        // starts again from zero.
        Reckon(player);
        var amounts = player.Part<FieldShare>().Amounts;
        // Pays whole units only: 12.7 gives 12, and amounts below 1 give nothing. `ToList` must
        // run before `Clear`, or the lazy query would find the dictionary empty.
        var goods = amounts.Where(static one => one.Value >= 1).Select(one => StuffData.Of(one.Key, (long)one.Value)).ToList();
        amounts.Clear();
        Realm.Wallet.Give(player, goods);
        return EResultCS.Success;
    }
}
