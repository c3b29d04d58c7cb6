using DataCenter;

namespace Realm;

/// <summary>
/// Lets fields, mills and mines fill up until the player collects. A record's start and end time tell how full a building is: at its
/// present rate it takes all of the time between them to fill.
/// </summary>
internal sealed class ProductionFeature : Feature
{
    private static readonly Dictionary<EBuildingType, ECurrencyType> Products = new()
    {
        [EBuildingType.Orchard] = ECurrencyType.Food,
        [EBuildingType.LumberMill] = ECurrencyType.Wood,
        [EBuildingType.Quarry] = ECurrencyType.Stone,
        [EBuildingType.GoldMining] = ECurrencyType.Gold,
    };

    private BuildingFeature Buildings => Realm.Feature<BuildingFeature>();

    protected override void Begin()
    {
        On<CS_MATERIAL_COLLECT>(Collect);
        Realm.Stats.Changed += ChangeRates;
    }

    public override void Create(Player player)
    {
        foreach (var building in player.Part<City>().Buildings.Values)
            Restart(player, building);
    }

    public override void Grow(Player player)
    {
        player.Part<Production>().Running.Clear();
        Create(player);
    }

    public override void Login(Player player) =>
        player.Send(new SC_INIT_MATERIAL_PRODUCTION_DATA { productions = [.. player.Part<Production>().Running.Values] });

    /// <summary>Starts a building's production from empty. Called when the building is new, has a new level or was emptied.</summary>
    public void Restart(Player player, BuildingData building)
    {
        if (FillTimeOf(player, building) is not { } time)
            return;
        var isNew = !player.Part<Production>().Running.ContainsKey(building.objectId);
        var production = Fill(player, building, time, share: 0);
        player.Send(
            isNew
                ? new SC_CHANGE_MATERIAL_PRODUCTION_DATA { added = [production] }
                : new SC_CHANGE_MATERIAL_PRODUCTION_DATA { updated = [production] }
        );
    }

    // Applies new production rates. What a building has made so far stays.
    private void ChangeRates(Player player)
    {
        List<MaterialProductionData> changed = [];
        foreach (var (id, production) in player.Part<Production>().Running.ToArray())
            if (
                player.Part<City>().Buildings.TryGetValue(id, out var building)
                && FillTimeOf(player, building) is { } time
                && Math.Abs((production.endTime - production.startTime - time).TotalSeconds) > 1
            )
                changed.Add(Fill(player, building, time, ShareOf(production)));
        if (changed.Count > 0)
            player.Send(new SC_CHANGE_MATERIAL_PRODUCTION_DATA { updated = changed });
    }

    // Sets how full a building is now, and how long it takes to fill from empty.
    private MaterialProductionData Fill(Player player, BuildingData building, TimeSpan time, double share)
    {
        var start = Realm.Now.UtcDateTime - share * time;
        return player.Part<Production>().Running[building.objectId] = new MaterialProductionData
        {
            buildingObjectId = building.objectId,
            type = Buildings.TypeOf(building),
            startTime = start,
            endTime = start + time,
        };
    }

    private double ShareOf(MaterialProductionData production) =>
        Math.Clamp((Realm.Now.UtcDateTime - production.startTime) / (production.endTime - production.startTime), 0, 1);

    /// <summary>Collects for the player what a building holds, if it holds anything.</summary>
    public void PayOut(Player player, BuildingData building) => Empty(player, [building.objectId]);

    private void Collect(Player player, CS_MATERIAL_COLLECT message) =>
        player.Send(new SC_MATERIAL_COLLECT { data = Empty(player, message.buildingObjectIds) });

    private List<MaterialCollectData> Empty(Player player, List<ObjectIdType> buildings)
    {
        var running = player.Part<Production>().Running;
        var collected = new List<MaterialCollectData>();
        foreach (var id in buildings)
        {
            if (!running.TryGetValue(id, out var production) || !player.Part<City>().Buildings.TryGetValue(id, out var building))
                continue;
            // Rounded, since `ShareOf` isn't exact.
            var amount = (int)Math.Round(MostOf(building) * ShareOf(production), 3);
            if (amount <= 0)
                continue;
            collected.Add(
                new MaterialCollectData
                {
                    objectId = id,
                    currencyType = Products[production.type],
                    amount = amount,
                }
            );
            Restart(player, building);
        }
        Realm.Wallet.Give(player, collected.Select(one => StuffData.Of(one.currencyType, one.amount)));
        foreach (var one in collected)
            Realm.Raise(player, DeedKind.Collected, one.amount, one.currencyType.ToString());
        return collected;
    }

    // Returns how long a building takes to fill; null for one that makes nothing.
    private TimeSpan? FillTimeOf(Player player, BuildingData building)
    {
        var hourly = ValueOf(building, EStatType.Production);
        if (hourly <= 0 || !Products.TryGetValue(Buildings.TypeOf(building), out var product))
            return null;
        hourly += Realm.Stats.Formula(player, $"ProductionUpAmount{product}").GetResult((EStatCalcArg.Arg0, (float)hourly));
        return TimeSpan.FromHours(MostOf(building) / hourly);
    }

    private double MostOf(BuildingData building) => ValueOf(building, EStatType.Collect);

    private double ValueOf(BuildingData building, EStatType wanted) =>
        (Realm.Tables.BuildingLevel.GetDataNode(Buildings.TypeOf(building), building.level)?.StatDataList ?? [])
            .Where(stat => stat.RefNodeBy_StatId()?.StatType == wanted)
            .Sum(static stat => PlayerStats.Parse(stat.StatValue));
}
