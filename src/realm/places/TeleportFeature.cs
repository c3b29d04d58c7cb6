using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Moves a city with an item, where the rules allow it. Now and then a neighbour moves too.</summary>
internal sealed class TeleportFeature : Feature
{
    private const int BeginnerStage = 1,
        GrownItems = 5,
        RandomTries = 300;
    private const float RandomReach = 900,
        NeighbourReach = 150;

    private static readonly TimeSpan NeighbourTime = TimeSpan.FromMinutes(45);

    // How long a city stands with a fallen wall, and how long its place is kept, while its player is away.
    private static readonly TimeSpan OpenTime = TimeSpan.FromDays(1),
        KeptTime = TimeSpan.FromDays(30);

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_TELEPORT_ITEM_USE>(
            (player, message) =>
                player.Send(new SC_TELEPORT_ITEM_USE { result = Use(player, message), position = player.Part<Character>().Position })
        );
        Command("CityMove", (Player player, int x, int y) => Move(player, ETeleportType.Targeted, new(x, y)).ToString());
        Command("CityBurnDown", (Player player) => BurnDown(player));
        Command("NeighbourMove", (Player player) => MoveNeighbourOf(player));
        Realm.Every(NeighbourTime, () => MoveNeighbourOf(Realm.Players.FirstOrDefault(static player => player.IsOnline)));
    }

    public override void Grow(Player player)
    {
        var items = Realm.Tables.ItemNormal.DataList.Where(static row =>
            row.TeleportInfoNode is { TeleportType: not ETeleportType.BurnDown }
        );
        Realm.Wallet.Refund(player, items.Select(row => Realm.ToStuff(EStuffType.Item, row.Id, GrownItems)!));
    }

    /// <summary>What has become of the city while its player was away. It may stand elsewhere by now.</summary>
    public ECityNotificationType CatchUp(Player player)
    {
        var character = player.Part<Character>();
        var away = Realm.Now.UtcDateTime - character.LastSeen;
        var walls = Realm.Feature<WallFeature>();
        var isBurntDown = away > OpenTime && walls.HasFallen(player);
        if (character.LastSeen == default || !isBurntDown && away <= KeptTime)
            return ECityNotificationType.None;
        var city = Map.CityOf(player);
        if (IsBusy(city) || FindPlace(city, RandomReach) is not { } place)
            return ECityNotificationType.None;
        Map.MoveCity(city, place, isBurntDown ? ETeleportType.BurnDown : ETeleportType.Random);
        Realm.Feature<FogFeature>().UncoverAroundCity(player);
        walls.BuildAnew(player);
        return isBurntDown ? ECityNotificationType.TeleportByBurnDown : ECityNotificationType.SpawnByUnloadCharacter;
    }

    // A city that has burnt down is carried to any free place of its area.
    private void BurnDown(Player player)
    {
        if (FindPlace(Map.CityOf(player), RandomReach) is { } place)
            Move(player, ETeleportType.BurnDown, place);
    }

    private EResultCS Use(Player player, CS_TELEPORT_ITEM_USE message)
    {
        var row = Realm.Tables.ItemNormal.GetDataNodeByIndex(message.itemTemplateId);
        if (row?.TeleportInfoNode is not { TeleportType: not ETeleportType.BurnDown and var type })
            return EResultCS.FailedTeleportStartOrExecute;
        var city = Map.CityOf(player);
        if (IsBusy(city))
            return EResultCS.FailedTeleportStartOrExecute;
        if (Realm.Feature<RallyFeature>().All.Any(rally => rally.Record.state == ERallyStateType.Battle && rally.Target == city))
            return EResultCS.FailedTeleportEnemyRallyAttacked;
        if ((type == ETeleportType.Random ? FindPlace(city, RandomReach) : message.position) is not { } place)
            return EResultCS.FailedFieldObjectSpawnNoLocation;
        var result = Check(city, type, place);
        if (result == EResultCS.Success && type != ETeleportType.Random && !Realm.Feature<FogFeature>().IsVisible(player, place))
            result = EResultCS.FailedTeleportFog;
        if (result == EResultCS.Success)
            result = Realm.Feature<ItemFeature>().Spend(player, row, 1);
        return result == EResultCS.Success ? Move(player, type, place) : result;
    }

    private EResultCS Move(Player player, ETeleportType type, Vector2 place)
    {
        if (!Ground.IsInWorld(place))
            return EResultCS.FailedFieldObjectInvalidPosition;
        // The client shows the move only if it hears of it before the new place.
        Map.MoveCity(Map.CityOf(player), place, type);
        player.Send(CharacterFeature.Describe(player));
        Realm.Feature<FogFeature>().UncoverAroundCity(player);
        return EResultCS.Success;
    }

    private EResultCS Check(CityData city, ETeleportType type, Vector2 place)
    {
        if (!Ground.IsInWorld(place) || Realm.Ground.IsBlocked(place, city.radius))
            return EResultCS.FailedFieldObjectInvalidPosition;
        if (IsOffLimits(place))
            return EResultCS.FailedFieldObjectOffLimitArea;
        if (Map.IsTaken(place, city.radius, city) || !CityMoves.IsElsewhere(city.position, place))
            return EResultCS.FailedFieldObjectCollision;
        var claim = Realm.Feature<TerritoryFeature>().HolderAt(place);
        var isOurs = city.allianceId != 0 && claim?.AllianceId == city.allianceId;
        return type switch
        {
            ETeleportType.Beginner when Realm.Ground.StageAt(place) != BeginnerStage => EResultCS.FailedTeleportNotBeginnerTeleportStage,
            ETeleportType.Territorial when !isOurs || claim?.State != ETerritoryState.Activate =>
                EResultCS.FailedTeleportAllyTerritoryConditionNotMet,
            ETeleportType.Targeted or ETeleportType.Random when claim is not null && !isOurs => EResultCS.FailedFieldObjectNotAllyTerritory,
            _ => EResultCS.Success,
        };
    }

    private bool IsOffLimits(Vector2 place) =>
        Realm.Tables.FieldObjectOccupiedBuilding.DataList.Any(row =>
            Realm
                .Ground.Spots(row.Type)
                .Any(spot =>
                    TerritoryFeature
                        .SquareAround(Ground.PlaceOf(spot), row.TeleportOffLimitAreaSize)
                        .GetIndexes()
                        .Contains(TerritoryFeature.CellAt(place))
                )
        );

    // A troop of the city is on the road or at work, or a player's is on its way to the city or fights it.
    private bool IsBusy(CityData city) =>
        Map.Marches.All.Any(march =>
            march.Home == city
                ? march.Troop.stayAt == 0 || march.Gathering is not null
                : march.Owner is not null && march.Move.state != EMoveState.StopNormal && march.Move.targetObjectId == city.objectId
        );

    private Vector2? FindPlace(CityData city, float reach)
    {
        var area = Realm.Ground.AreaAt(city.position);
        for (var i = 0; i < RandomTries; i++)
        {
            var place = city.position + new Vector2(Realm.Random.NextSingle() - 0.5f, Realm.Random.NextSingle() - 0.5f) * 2 * reach;
            var isRoomy = Vector2.Distance(place, city.position) > reach / 4 && Realm.Ground.IsOpen(place, city.radius);
            if (isRoomy && Realm.Ground.AreaAt(place) == area && Check(city, ETeleportType.Random, place) == EResultCS.Success)
                return place;
        }
        return null;
    }

    private void MoveNeighbourOf(Player? watcher)
    {
        if (watcher is null)
            return;
        var home = Map.CityOf(watcher).position;
        var city = Map
            .Objects.OfType<CityData>()
            .Where(one => Realm.People.PlayerOf(one.characterId) is null && !IsBusy(one))
            .MinBy(one => Vector2.Distance(one.position, home));
        if (city is not null && FindPlace(city, NeighbourReach) is { } place)
            Map.MoveCity(city, place, ETeleportType.Targeted);
    }
}
