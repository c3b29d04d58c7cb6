using System.Numerics;
using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>What each player sees of the map: the objects around the view point, and whatever comes there later.</summary>
internal sealed class Sight(RealmHost realm, MapFeature map)
{
    private const float ChunkSize = 200;

    // The chunks on each axis that a client keeps, from near and while its map shows icons.
    private const int NearBreadth = 2;
    private const int FarBreadth = 4;

    // Units beside these chunks from where something is still seen at the edge of a wide view.
    private const float Rim = 50;

    // Units that a troop may be elsewhere on the client's map.
    private const float Straying = 50;

    // Who is seen there without standing on the map, such as the fallen: nobody can march at them.
    private readonly HashSet<FieldObjectData> _passing = [];

    private sealed class View
    {
        public Vector2? Corner;

        // Chunks on each axis.
        public int Breadth = NearBreadth;

        public bool ShowsIcons;
        public readonly HashSet<long> Known = [];

        public bool Holds(Vector2 place, float beyond = Rim) =>
            Corner is { } corner
            && place.X >= corner.X - beyond
            && place.Y >= corner.Y - beyond
            && place.X < corner.X + Breadth * ChunkSize + beyond
            && place.Y < corner.Y + Breadth * ChunkSize + beyond;
    }

    /// <summary>The player's map shows icons now, or no longer. That counts from the next look on.</summary>
    public static void Widen(Player player, CS_LOD_CHANGE message) => player.Part<View>().ShowsIcons = message.isSimplified;

    /// <summary>
    /// The middles of the chunks that the client keeps around the place that it looks at, and of those around them, whose rim is seen too. The
    /// lower left one comes first: the nearest lines between chunks lie in their middle.
    /// </summary>
    public static IEnumerable<Vector2> ChunksAround(Player player, CS_LOAD_NEIGHBORS message)
    {
        var breadth = BreadthOf(player) + 2;
        var first = CornerOf(breadth, message) + new Vector2(ChunkSize / 2);
        for (var up = 0; up < breadth; up++)
        for (var right = 0; right < breadth; right++)
            yield return first + new Vector2(right, up) * ChunkSize;
    }

    // A guest's client does not say when its map shows icons.
    private static int BreadthOf(Player player) => player.IsGuest || player.Part<View>().ShowsIcons ? FarBreadth : NearBreadth;

    private static Vector2 CornerOf(int breadth, CS_LOAD_NEIGHBORS message)
    {
        var middle = new Vector2(MathF.Floor(message.x / ChunkSize + 0.5f), MathF.Floor(message.y / ChunkSize + 0.5f));
        return (middle - new Vector2(breadth / 2)) * ChunkSize;
    }

    /// <summary>The player looks at another place.</summary>
    public void Look(Player player, CS_LOAD_NEIGHBORS message)
    {
        var view = player.Part<View>();
        view.Breadth = BreadthOf(player);
        view.Corner = CornerOf(view.Breadth, message);
        var near = map.Objects.Concat(_passing).Select(map.Marches.Present).Where(one => view.Holds(one.position)).ToList();
        // At the edge the client may see a troop inside that is out of sight here, and would hear of it no more. What is farther away it drops itself, once its
        // view has left it.
        var left = view
            .Known.Except(near.Select(static one => one.objectId))
            .Where(id =>
                (map.Find(id) ?? _passing.FirstOrDefault(one => one.objectId == id))
                    is (UserTroopData or ScoutObjectData or AssistCarriageObjectData or NPCData { battleData.isWander: true })
                        and var one
                && view.Holds(map.Marches.Present(one).position, Rim + Straying)
            )
            .ToList();
        if (left.Count > 0)
            player.Send(new SC_DESPAWN_FIELD_OBJECT { objectIds = [.. left] });
        view.Known.Clear();
        foreach (var one in near)
            view.Known.Add(one.objectId);
        player.Send(new SC_LOAD_NEIGHBORS { fieldObjects = near });
    }

    /// <summary>A new login knows of nothing yet, and says when its map shows icons.</summary>
    public void Begin(Player player)
    {
        Forget(player);
        player.Part<View>().ShowsIcons = false;
    }

    /// <summary>The player leaves the map for a while.</summary>
    public void Forget(Player player)
    {
        var view = player.Part<View>();
        view.Corner = null;
        view.Known.Clear();
    }

    /// <summary>Shows an object to those who look where it stands, and hides it from those whom it has left.</summary>
    public void Follow(FieldObjectData one)
    {
        var place = map.Marches.Present(one).position;
        foreach (var player in realm.Onlookers)
        {
            if (!player.IsOnline || player.Part<View>() is not { Corner: not null } view)
                continue;
            if (!view.Holds(place))
                Leave(player, view, one.objectId);
            // Clients take cities from the answer to a look alone.
            else if (view.Known.Add(one.objectId))
                player.Send(
                    one is CityData ? new SC_LOAD_NEIGHBORS { fieldObjects = [one] } : new SC_SPAWN_FIELD_OBJECT { fieldObjects = [one] }
                );
        }
    }

    /// <summary>Shows somebody who only passes by, until `Hide`. `Follow` tells where he has got to.</summary>
    public void Show(FieldObjectData one)
    {
        _passing.Add(one);
        Follow(one);
    }

    public void Hide(FieldObjectData one)
    {
        _passing.Remove(one);
        Leave(one.objectId);
    }

    public void Leave(long id)
    {
        if (_passing.Any(one => one.objectId == id))
            return;
        foreach (var player in realm.Onlookers)
            Leave(player, player.Part<View>(), id);
    }

    /// <summary>Sends to all who see the object, and to its owner wherever that one looks.</summary>
    public void Tell(long about, INetworkSerializable message, Player? owner = null)
    {
        foreach (var player in realm.Onlookers)
            if (player == owner || player.Part<View>().Known.Contains(about))
                player.Send(message);
    }

    public void Tell(FieldObjectUpdateData change, Player? owner = null) =>
        Tell(change.objectId, new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [change] }, owner);

    /// <summary>Tells those who see an object where it is and where it goes.</summary>
    public void TellMove(long objectId, FieldObjectMoveData move, Vector2 position) =>
        Tell(
            new UpdateTroopMoveData
            {
                objectId = objectId,
                moveData = move,
                position = position,
            }
        );

    /// <summary>Tells of a city's move: its owner, and all who look at either place.</summary>
    public void TellMove(SC_TELEPORT_FIELD_OBJECT move, Player? owner)
    {
        foreach (var player in realm.Onlookers)
        {
            var view = player.Part<View>();
            var sawIt = view.Known.Remove(move.data.objectId);
            if (view.Holds(move.to))
                view.Known.Add(move.data.objectId);
            // An owner who is just logging in hears of the new place with everything else.
            if (player == owner ? player.IsOnline : sawIt || view.Holds(move.to))
                player.Send(move);
        }
    }

    private static void Leave(Player player, View view, long id)
    {
        if (view.Known.Remove(id))
            player.Send(new SC_DESPAWN_FIELD_OBJECT { objectIds = [id] });
    }
}
