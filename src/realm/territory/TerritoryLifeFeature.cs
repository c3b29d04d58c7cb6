using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Lets computer-played neighbours act for and against the alliances of players who are online: they help to build, send troops and goods,
/// and raid.
/// </summary>
internal sealed class TerritoryLifeFeature : Feature
{
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan LeastTimeBetweenWishes = TimeSpan.FromHours(1);

    // The most troops that computer-played neighbours send to a site. Also how many of a rival alliance's strongest members a raid may come
    // from.
    private const int MostBuilders = 3;

    // How many times this feature's timer runs, on average, before an alliance's computer-played neighbours send a troop to a player,
    // before they send goods, and before a rival alliance raids the alliance.
    private const int GuestBeats = 50;
    private const int GoodsBeats = 40;
    private const int RaidBeats = 200;

    // The latest minute at which allies put out a fire. A flag would burn down in 44 minutes.
    private const int MostFireMinutes = 40;

    // The amount of a resource that an ally sends, for each level of the ally's temple.
    private const long GoodsPerLevel = 400;

    // The amount of gold that an ally sends, for each level of the ally's temple. It is less, since everything costs less gold.
    private const long GoldPerLevel = 100;

    // The computer-played neighbour who last sent goods to each player. Both are character ids.
    private readonly Dictionary<long, long> _senders = [];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private StationFeature Stations => Realm.Feature<StationFeature>();
    private HoldingFeature Holdings => Realm.Feature<HoldingFeature>();

    protected override void Begin()
    {
        AllianceCommand("AllianceBuilders", (_, alliance) => SendBuilders(alliance, static _ => true));
        AllianceCommand("AllianceGuest", SendGuest);
        AllianceCommand("AllianceGoods", (player, alliance) => SendGoods(alliance, Realm.People.Describe(player)));
        AllianceCommand("AllianceRaid", (_, alliance) => Raid(alliance));
        AllianceCommand("AllianceBuildingFinishAll", (_, alliance) => SitesOf(alliance).ForEach(site => Holdings.Finish(alliance, site)));
        AllianceCommand("AllianceBuildingFire", SetFortOnFire);
        AllianceCommand("AllianceRival", (_, alliance) => PlantRivalFlag(alliance));
        if (!Realm.Options.IsLively)
            return;
        Realm.Every(Beat, Live);
        foreach (var alliance in Realm.Alliances.All)
        foreach (var building in alliance.Buildings.Where(static one => one.buildingState == EAllianceBuildingState.Burning))
            AwaitDousing(alliance, building);
        Holdings.Ignited += AwaitDousing;
    }

    /// <summary>
    /// Makes the next goods that an ally sends go to this player, and be of this kind. At most once an hour, they are sent at once.
    /// </summary>
    public void Wish(Player player, ECurrencyType goods)
    {
        var share = player.Part<AllianceShare>();
        share.Wish = goods;
        if (Realm.Now.UtcDateTime < share.LastCart + LeastTimeBetweenWishes || Realm.Alliances.Of(player) is not { } alliance)
            return;
        share.LastCart = Realm.Now.UtcDateTime;
        SendGoods(alliance, Realm.People.Describe(player));
    }

    /// <summary>Returns the character id of the ally who last sent goods to the player; 0 for none.</summary>
    public long SenderTo(Player player) => _senders.GetValueOrDefault(player.CharacterId);

    private void AllianceCommand(string name, Action<Player, Alliance> run) =>
        Command(
            name,
            (Player player) =>
            {
                if (Realm.Alliances.Of(player) is not { } alliance)
                    return "It takes an alliance.";
                run(player, alliance);
                return null;
            }
        );

    private static List<AllianceBuildingData> SitesOf(Alliance alliance) =>
        alliance.Buildings.FindAll(static one => one.constructState is EConstructState.Construction or EConstructState.ConstructionPending);

    private bool OnceIn(int beats) => Realm.Random.Next(beats) == 0;

    private void Live()
    {
        foreach (var alliance in Realm.Alliances.All.ToList())
        {
            var players = Realm.Alliances.PlayersOf(alliance).FindAll(static one => one.IsOnline);
            if (players.Count == 0)
                continue;
            SendBuilders(alliance, static site => site.Masons == 0);
            if (OnceIn(GuestBeats))
                SendGuest(players[Realm.Random.Next(players.Count)], alliance);
            if (OnceIn(GoodsBeats))
                SendGoods(alliance, NextReceiver(alliance));
            if (OnceIn(RaidBeats))
                Raid(alliance);
        }
    }

    // Lets allies put the fire out after a random time. That time depends on when the fire began, so that it stays the same when the realm
    // is restarted.
    private void AwaitDousing(Alliance alliance, AllianceBuildingData building)
    {
        var start = building.buildingStateUpdatetime;
        var chance = new Random((int)building.objectId + start.Second);
        Realm.After(
            start.AddMinutes(chance.Next(1, MostFireMinutes)) - Realm.Now.UtcDateTime,
            () =>
            {
                Holdings.OnBeat();
                if (building.buildingStateUpdatetime == start && alliance.Buildings.Contains(building))
                    Holdings.Calm(alliance, building);
            }
        );
    }

    // Sends one more troop to each wanted site with too few builders. `Live` leaves sites that grow without troops to the players, who
    // would otherwise find them finished.
    private void SendBuilders(Alliance alliance, Predicate<Site> isWanted)
    {
        foreach (var site in SitesOf(alliance))
            if (
                isWanted(Realm.Part<Sites>().All[site.objectId])
                && Stations
                    .At(site.objectId)
                    .Select(static stay => stay.March)
                    .Concat(Stations.BoundFor(site))
                    .Count(static one => one.Owner is null) < MostBuilders
            )
                SendNearest(Realm.Alliances.NeighboursOf(alliance), site, Stations.FreeRoomOf(site) / (2 * MostBuilders));
    }

    private void SendGuest(Player player, Alliance alliance)
    {
        var city = Map.Find(player.Part<Character>().CityId.objectId)!;
        SendNearest(Realm.Alliances.NeighboursOf(alliance), city, Stations.FreeRoomOf(city) / 3);
    }

    private Person NextReceiver(Alliance alliance)
    {
        var asker = Realm.Alliances.PlayersOf(alliance).Find(static one => one.Part<AllianceShare>().Wish is not null);
        return Realm.People.Find(asker?.CharacterId ?? alliance.Members[Realm.Random.Next(alliance.Members.Count)].CharacterId)!;
    }

    private void SendGoods(Alliance alliance, Person receiver)
    {
        var city = Map.Find(receiver.CityId)!;
        var others = Realm.Alliances.NeighboursOf(alliance).FindAll(one => one.CharacterId != receiver.CharacterId && CanSend(one, city));
        if (others.Count == 0)
            return;
        var sender = others[Realm.Random.Next(others.Count)];
        var share = Realm.People.PlayerOf(receiver.CharacterId)?.Part<AllianceShare>();
        var kind = share?.Wish ?? ECurrencyType.Food + Realm.Random.Next(2);
        share?.Wish = null;
        var perLevel = kind == ECurrencyType.Gold ? GoldPerLevel : GoodsPerLevel;
        var goods = new CurrencyData { type = kind, amount = perLevel * sender.TempleLevel };
        _senders[receiver.CharacterId] = sender.CharacterId;
        Realm.Feature<CarriageFeature>().SendFromNeighbour(sender, receiver, [goods]);
    }

    // Sends a troop of the nearest rival alliance against the alliance's newest flag.
    private void Raid(Alliance alliance)
    {
        var flag = alliance.Buildings.FindLast(one =>
            one.buildingState == EAllianceBuildingState.Activate && Holdings.RowOf(one).BuildingType != EAllianceBuildingType.AllianceFort
        );
        if (flag is not null && RivalOf(alliance, flag.position) is { } rival)
            SendNearest(
                Realm.Alliances.NeighboursOf(rival).OrderByDescending(static one => one.Power).Take(MostBuilders),
                flag,
                long.MaxValue
            );
    }

    private void SetFortOnFire(Player player, Alliance alliance)
    {
        if (alliance.Buildings is [var fort, ..] && RivalOf(alliance, fort.position) is { } rival)
            Holdings.Ignite(fort, Realm.People.Find(rival.LeaderId)!);
    }

    // Builds a rival's flag whose land borders on the alliance's, as near to the alliance's first building as possible.
    private void PlantRivalFlag(Alliance alliance)
    {
        const int Side = 21;
        if (alliance.Buildings is not [var fort, ..] || RivalOf(alliance, fort.position) is not { } rival)
            return;
        var land = Realm.Feature<TerritoryFeature>();
        var row = Realm.Tables.AllianceBuilding.DataList.First(static one => one.BuildingType == EAllianceBuildingType.AllianceFlag);
        var places = Enumerable
            .Range(0, Side * Side)
            .Select(i => fort.position + new Vector2(i % Side - Side / 2, i / Side - Side / 2) * TerritoryFeature.CellSize)
            .OrderBy(place => Vector2.Distance(place, fort.position))
            .Where(place => land.HolderAt(place) is null && land.Borders(alliance.Id, TerritoryFeature.SquareAround(place, 1)))
            .Where(place => Holdings.HasRoom(row, place));
        if (places.Take(1).ToList() is not [var free])
            return;
        var flag = land.Build(rival, row, free);
        Map.Put(flag, flag.objectId, free);
        Holdings.Connect(rival);
        Map.Sight.Follow(flag);
    }

    private Alliance? RivalOf(Alliance alliance, Vector2 place) =>
        Realm
            .Feature<TerritoryFeature>()
            .Holders.Where(one => one != alliance)
            .MinBy(one => Vector2.Distance(one.Buildings[0].position, place));

    // Sends a troop of at most `most` soldiers to the place, from the nearest sender who has no troop for it yet.
    private void SendNearest(IEnumerable<Neighbour> senders, FieldObjectData place, long most)
    {
        var sender = senders
            .Where(one => !Stations.HasTroopFor(place, one.CharacterId) && CanSend(one, place))
            .MinBy(one => Vector2.Distance(one.Position, place.position));
        if (
            most <= 0
            || Map.Find(sender?.CityId ?? 0) is not CityData home
            || Map.Marches.MakeForNeighbour(home, place.position, Math.Min(most, Map.Marches.CapacityOf(home))) is not { } march
        )
            return;
        march.IsOneOff = true;
        Map.Marches.Go(march, place.position, place.objectId);
    }

    // Whether the neighbour's troops and carriages may go there. Nobody at home can help a city on the battlefield of the war of kingdoms.
    private bool CanSend(Neighbour sender, FieldObjectData place) =>
        Map.Find(sender.CityId) is CityData home && Realm.Feature<SeasonFeature>().ShareGround(home, place);
}
