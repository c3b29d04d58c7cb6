using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Fields, mills and mines fill up until the player collects.</summary>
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

    protected override void Begin() => On<CS_MATERIAL_COLLECT>(Collect);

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

    /// <summary>A building begins to fill anew: it is new, has a new level, or was emptied.</summary>
    public void Restart(Player player, BuildingData building)
    {
        var type = Buildings.TypeOf(building);
        var (hourly, most) = Rates(player, type, building.level);
        if (!Products.ContainsKey(type) || hourly <= 0)
            return;
        var running = player.Part<Production>().Running;
        var isNew = !running.ContainsKey(building.objectId);
        var now = Realm.Now.UtcDateTime;
        var production = running[building.objectId] = new MaterialProductionData
        {
            buildingObjectId = building.objectId,
            type = type,
            startTime = now,
            endTime = now.AddHours(most / hourly),
        };
        player.Send(
            isNew
                ? new SC_CHANGE_MATERIAL_PRODUCTION_DATA { added = [production] }
                : new SC_CHANGE_MATERIAL_PRODUCTION_DATA { updated = [production] }
        );
    }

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
            var (hourly, most) = Rates(player, production.type, building.level);
            var amount = (int)Math.Min(most, hourly * (Realm.Now.UtcDateTime - production.startTime).TotalHours);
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
        Realm
            .Feature<WalletFeature>()
            .Give(
                player,
                collected.Select(one => new StuffData
                {
                    type = EStuffType.Currency,
                    templateId = (int)one.currencyType,
                    amount = one.amount,
                })
            );
        foreach (var one in collected)
            Realm.Raise(player, DeedKind.Collected, one.amount, one.currencyType.ToString());
        return collected;
    }

    /// <summary>What a building of that level gives in an hour, and what it holds.</summary>
    private (double Hourly, double Most) Rates(Player player, EBuildingType type, int level)
    {
        var stats = Realm.Tables.BuildingLevel.GetDataNode(type, level)?.StatDataList ?? [];
        var hourly = Value(EStatType.Production);
        if (hourly > 0)
            hourly += Realm
                .Feature<StatFeature>()
                .Formula(player, $"ProductionUpAmount{Products[type]}")
                .GetResult((EStatCalcArg.Arg0, (float)hourly));
        return (hourly, Value(EStatType.Collect));

        double Value(EStatType wanted) =>
            stats
                .Where(stat => stat.RefNodeBy_StatId()?.StatType == wanted)
                .Select(stat =>
                    double.TryParse(stat.StatValue, System.Globalization.CultureInfo.InvariantCulture, out var value) ? value : 0
                )
                .Sum();
    }
}
