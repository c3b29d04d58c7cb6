using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Moves a player's city when the player uses an item for it or has been away too long. From time to time a computer-played neighbour's
/// city moves, too.
/// </summary>
internal sealed class TeleportFeature : Feature
{
    private const int GrownItems = 5;
    private const int RandomTries = 300;
    private const float RandomReach = 900;
    private const float NeighbourReach = 300;

    // Half the side of the square around the settled land's middle into which a city is moved in its player's absence, in map units. Nests
    // are spread farther, so that the city has some on all sides.
    private const float CarriedReach = 600;

    private static readonly TimeSpan NeighbourTime = TimeSpan.FromMinutes(45);

    // How long a player has to be away until a city whose wall is destroyed is moved.
    private static readonly TimeSpan OpenTime = TimeSpan.FromDays(1);

    // How long a player without an alliance has to be away until even a city with a wall is moved.
    private static readonly TimeSpan KeptTime = TimeSpan.FromDays(30);

    private MapFeature Map => Realm.Feature<MapFeature>();

    protected override void Begin()
    {
        On<CS_TELEPORT_ITEM_USE>(
            (player, message) =>
                player.Send(new SC_TELEPORT_ITEM_USE { result = Use(player, message), position = player.Part<Character>().Position })
        );
        Command("CityMove", (Player player, int x, int y) => Move(player, ETeleportType.Targeted, new(x, y)).ToString());
        Command(
            "CityBurnDown",
            (Player player) =>
            {
                CarryOff(player, ETeleportType.BurnDown);
                player.Send(CharacterFeature.Describe(player));
            }
        );
        Command("NeighbourMove", (Player player) => MoveNeighbourOf(player));
        Realm.Every(NeighbourTime, () => MoveNeighbourOf(Realm.Watcher));
    }

    public override void Grow(Player player)
    {
        var items = Realm.Tables.ItemNormal.DataList.Where(static row =>
            row.TeleportInfoNode is { TeleportType: not ETeleportType.BurnDown }
        );
        Realm.Wallet.Refund(player, items.Select(row => Realm.ToStuff(EStuffType.Item, row.Id, GrownItems)!));
    }

    /// <summary>Moves the city of a player who has been away too long, and returns what the player is told of it.</summary>
    public ECityNotificationType CatchUp(Player player)
    {
        var character = player.Part<Character>();
        var away = Realm.Now.UtcDateTime - character.LastSeen;
        var walls = Realm.Feature<WallFeature>();
        var isBurntDown = away > OpenTime && walls.HasFallen(player);
        var city = Map.CityOf(player);
        if (character.LastSeen == default || !isBurntDown && (away <= KeptTime || city.allianceId != 0))
            return ECityNotificationType.None;
        if (IsBusy(city) || !CarryOff(player, isBurntDown ? ETeleportType.BurnDown : ETeleportType.Random))
            return ECityNotificationType.None;
        walls.BuildAnew(player);
        return isBurntDown ? ECityNotificationType.TeleportByBurnDown : ECityNotificationType.SpawnByUnloadCharacter;
    }

    // Moves the city to a free place in the settled land of its area. What was placed around it is placed anew there.
    private bool CarryOff(Player player, ETeleportType type)
    {
        var city = Map.CityOf(player);
        var (from, area) = (city.position, Realm.Ground.AreaAt(city.position));
        var settled = Map.Settlements.Where(one => Realm.Ground.AreaAt(one) == area).DefaultIfEmpty(from).First();
        if (FindPlace(city, settled, CarriedReach) is not { } place)
            return false;
        Map.MoveCity(city, place, type);
        Realm.Feature<FogFeature>().UncoverAroundCity(player);
        // The boss comes first, since it needs the most room, and the nest last, in the room that is left.
        Realm.Feature<BossFeature>().Follow(from, player);
        Map.SettleAnew(player, from);
        Realm.Feature<PlaceFeature>().Follow(from, player);
        return true;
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
        if ((type == ETeleportType.Random ? FindPlace(city, city.position, RandomReach) : message.position) is not { } place)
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
        // The client only shows the move when it is told of it before it gets the new position.
        Map.MoveCity(Map.CityOf(player), place, type);
        player.Send(CharacterFeature.Describe(player));
        Realm.Feature<FogFeature>().UncoverAroundCity(player);
        return EResultCS.Success;
    }

    private EResultCS Check(CityData city, ETeleportType type, Vector2 place)
    {
        if (!Ground.IsInWorld(place) || Realm.Ground.IsBlocked(place, city.radius))
            return EResultCS.FailedFieldObjectInvalidPosition;
        if (Realm.Feature<SeasonFeature>().IsBeyondBattlefield(city, place) || IsOffLimits(place))
            return EResultCS.FailedFieldObjectOffLimitArea;
        if (Map.IsTaken(place, city.radius, city) || !CityMoves.IsElsewhere(city.position, place))
            return EResultCS.FailedFieldObjectCollision;
        var claim = Realm.Feature<TerritoryFeature>().HolderAt(place);
        var isOurs =
            claim is { AllianceId: not 0 and var holder } && (holder == city.allianceId || Realm.Feature<SeasonFeature>().SharesLand(city));
        return type switch
        {
            ETeleportType.Beginner when Realm.Ground.StageAt(place) != Realm.Ground.BeginnerStage =>
                EResultCS.FailedTeleportNotBeginnerTeleportStage,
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

    // Whether the city must not move now: one of its troops is out, or a player's troop marches to the city or fights it. Its troops that
    // defend a place or have joined a rally don't prevent the move.
    private bool IsBusy(CityData city) =>
        Map.Marches.All.Any(march =>
            march.Home == city
                ? march.Troop.stayAt == 0 || march.Gathering is not null
                : march.Owner is not null && march.Move.state != EMoveState.StopNormal && march.Move.targetObjectId == city.objectId
        );

    private Vector2? FindPlace(CityData city, Vector2 around, float reach)
    {
        var area = Realm.Ground.AreaAt(city.position);
        for (var i = 0; i < RandomTries; i++)
        {
            var place = around + new Vector2(Realm.Random.NextSingle() - 0.5f, Realm.Random.NextSingle() - 0.5f) * 2 * reach;
            var isRoomy =
                Vector2.Distance(place, city.position) > reach / 4 && Realm.Ground.IsOpen(place, city.radius) && !Map.IsBesideCity(place);
            if (isRoomy && Realm.Ground.AreaAt(place) == area && Check(city, ETeleportType.Random, place) == EResultCS.Success)
                return place;
        }
        return null;
    }

    // Moves a computer-played neighbour's city near a player to another place near that player, so that the number of neighbours stays the
    // same.
    private void MoveNeighbourOf(Player? watcher)
    {
        if (watcher is null)
            return;
        var home = Map.CityOf(watcher).position;
        var near = Map.Objects.OfType<CityData>().Where(one => IsNear(one.position) && Realm.People.PlayerOf(one.characterId) is null);
        // A city stays where it is while allies' troops defend it, or a rally is called against it.
        var city = near.Where(one => !IsBusy(one) && !Map.MustStay(one)).OrderBy(_ => Realm.Random.Next()).FirstOrDefault();
        if (city is not null && FindPlace(city, home, NeighbourReach) is { } place)
            Map.MoveCity(city, place, ETeleportType.Targeted);

        bool IsNear(Vector2 place) => Math.Abs(place.X - home.X) < NeighbourReach && Math.Abs(place.Y - home.Y) < NeighbourReach;
    }
}
