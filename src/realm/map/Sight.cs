using System.Numerics;
using DataCenter;
using OBase.Network;

namespace Realm;

/// <summary>
/// Sends each player the objects on the map around the place that the player looks at, and tells of all that comes, moves or goes there.
/// </summary>
internal sealed class Sight(RealmHost realm, MapFeature map)
{
    // Length of a chunk's side, in map units.
    private const float ChunkSize = MapMeasures.ChunkSide;

    // How many chunks wide and high the square is that a client keeps: usually, and while its map shows icons.
    private const int NearBreadth = 2;
    private const int FarBreadth = 4;

    // Map units around a client's chunks within which objects are sent, too, since a wide view reaches beyond the chunks.
    private const float SightMargin = 50;

    // Map units by which a troop's position on the client may differ from the realm's.
    private const float MostTroopDrift = 50;

    // Objects that players see although `map.Objects` lacks them, such as beaten monsters. Nobody can march to them.
    private readonly HashSet<FieldObjectData> _unplaced = [];

    private sealed class View
    {
        public Vector2? Corner;

        // How many chunks wide and high the square is that the client keeps.
        public int Breadth = NearBreadth;

        public bool ShowsIcons;
        public readonly HashSet<long> Known = [];

        public bool Holds(Vector2 place, float beyond = SightMargin) =>
            Corner is { } corner
            && place.X >= corner.X - beyond
            && place.Y >= corner.Y - beyond
            && place.X < corner.X + Breadth * ChunkSize + beyond
            && place.Y < corner.Y + Breadth * ChunkSize + beyond;
    }

    /// <summary>Returns the number of the chunk in which the place is. The first is 1.</summary>
    public static int NumberOfChunk(Vector2 place) =>
        1 + (int)(place.X / ChunkSize) + (int)(place.Y / ChunkSize) * (int)(Ground.WorldSize / ChunkSize);

    /// <summary>Notes whether the player's map shows icons. If so, the next `Look` sends a larger part of the map.</summary>
    public static void Widen(Player player, CS_LOD_CHANGE message) => player.Part<View>().ShowsIcons = message.isSimplified;

    /// <summary>
    /// Returns the middles of the chunks that the client keeps around the place that it looks at, and of the chunks around those. The lower
    /// left one comes first.
    /// </summary>
    public static IEnumerable<Vector2> ChunksAround(Player player, CS_LOAD_NEIGHBORS message)
    {
        var breadth = BreadthOf(player) + 2;
        var first = CornerOf(breadth, message) + new Vector2(ChunkSize / 2);
        for (var up = 0; up < breadth; up++)
        for (var right = 0; right < breadth; right++)
            yield return first + new Vector2(right, up) * ChunkSize;
    }

    // A guest's client doesn't tell whether its map shows icons, and always keeps the larger square.
    private static int BreadthOf(Player player) => player.IsGuest || player.Part<View>().ShowsIcons ? FarBreadth : NearBreadth;

    private static Vector2 CornerOf(int breadth, CS_LOAD_NEIGHBORS message)
    {
        var middle = new Vector2(MathF.Floor(message.x / ChunkSize + 0.5f), MathF.Floor(message.y / ChunkSize + 0.5f));
        return (middle - new Vector2(breadth / 2)) * ChunkSize;
    }

    /// <summary>Sends the objects around the place that the player looks at now.</summary>
    public void Look(Player player, CS_LOAD_NEIGHBORS message)
    {
        var view = player.Part<View>();
        view.Breadth = BreadthOf(player);
        view.Corner = CornerOf(view.Breadth, message);
        var near = map.Objects.Concat(_unplaced).Select(map.Marches.Present).Where(one => view.Holds(one.position)).ToList();
        // Objects that move are removed with a message when they are just out of sight: at the edge, the client may still take them for
        // visible and would get no more news of them. Those farther away the client removes itself.
        var left = view
            .Known.Except(near.Select(static one => one.objectId))
            .Where(id =>
                (map.Find(id) ?? _unplaced.FirstOrDefault(one => one.objectId == id))
                    is (UserTroopData or ScoutObjectData or AssistCarriageObjectData or NPCData { battleData.isWander: true })
                        and var one
                && view.Holds(map.Marches.Present(one).position, SightMargin + MostTroopDrift)
            )
            .ToList();
        if (left.Count > 0)
            player.Send(new SC_DESPAWN_FIELD_OBJECT { objectIds = [.. left] });
        view.Known.Clear();
        foreach (var one in near)
            view.Known.Add(one.objectId);
        player.Send(new SC_LOAD_NEIGHBORS { fieldObjects = near });
    }

    /// <summary>Starts a player's sight at the login: the client knows of no objects yet, and its map shows no icons.</summary>
    public void Begin(Player player)
    {
        Forget(player);
        player.Part<View>().ShowsIcons = false;
    }

    /// <summary>Stops sending objects to a player who has left the map, until the next `Look`.</summary>
    public void Forget(Player player)
    {
        var view = player.Part<View>();
        view.Corner = null;
        view.Known.Clear();
    }

    /// <summary>Shows an object to players who look at its place, and hides it from those out of whose sight it has moved.</summary>
    public void Follow(FieldObjectData one)
    {
        var place = map.Marches.Present(one).position;
        foreach (var player in realm.Onlookers)
        {
            if (!player.IsOnline || player.Part<View>() is not { Corner: not null } view)
                continue;
            if (!view.Holds(place))
                Leave(player, view, one.objectId);
            // Clients only accept a city in a reply to `CS_LOAD_NEIGHBORS`.
            else if (view.Known.Add(one.objectId))
                Show(
                    player,
                    one is CityData ? new SC_LOAD_NEIGHBORS { fieldObjects = [one] } : new SC_SPAWN_FIELD_OBJECT { fieldObjects = [one] }
                );
        }
    }

    /// <summary>Shows an object that nobody can march to, such as a beaten monster. Call `Follow` when it has moved.</summary>
    public void Show(FieldObjectData one)
    {
        _unplaced.Add(one);
        Follow(one);
    }

    public void Hide(FieldObjectData one)
    {
        _unplaced.Remove(one);
        Leave(one.objectId);
    }

    public void Leave(long id)
    {
        if (_unplaced.Any(one => one.objectId == id))
            return;
        foreach (var player in realm.Onlookers)
            Leave(player, player.Part<View>(), id);
    }

    /// <summary>Sends a message to all players who see the object, and to `owner` in any case.</summary>
    public void Tell(long about, INetworkSerializable message, Player? owner = null)
    {
        foreach (var player in realm.Onlookers)
            if (player == owner)
                player.Send(message);
            else if (player.Part<View>().Known.Contains(about))
                Show(player, message);
    }

    public void Tell(FieldObjectUpdateData change, Player? owner = null) =>
        Tell(change.objectId, new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [change] }, owner);

    /// <summary>Sends an object's position and movement to all players who see it.</summary>
    public void TellMove(long objectId, FieldObjectMoveData move, Vector2 position) =>
        Tell(
            new UpdateTroopMoveData
            {
                objectId = objectId,
                moveData = move,
                position = position,
            }
        );

    /// <summary>Tells a city's owner and all who look at its old or new place that it has moved.</summary>
    public void TellMove(SC_TELEPORT_FIELD_OBJECT move, Player? owner)
    {
        foreach (var player in realm.Onlookers)
        {
            var view = player.Part<View>();
            var sawIt = view.Known.Remove(move.data.objectId);
            if (view.Holds(move.to))
                view.Known.Add(move.data.objectId);
            // An owner who is just logging in gets the new place with all other data.
            if (player == owner ? player.IsOnline : sawIt || view.Holds(move.to))
                player.Send(move);
        }
    }

    private void Leave(Player player, View view, long id)
    {
        if (view.Known.Remove(id))
            Show(player, new SC_DESPAWN_FIELD_OBJECT { objectIds = [id] });
    }

    private void Show(Player player, INetworkSerializable message) => realm.Outbox.AddPassing(() => player.Send(message));
}
