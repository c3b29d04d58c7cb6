using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Each player's fog: a grid of cells, which clients get in square chunks. The city sees farther with each age.</summary>
public sealed class FogFeature : Feature
{
    public const int CellSize = VisionRules.CellSize;

    private const int Side = VisionRules.CellsInRow;
    private const int ChunkSide = VisionRules.CellsInChunkRow;
    private const int ChunksInRow = Side / ChunkSide;
    private const int Chunks = ChunksInRow * ChunksInRow;
    private const int CellsInChunk = ChunkSide * ChunkSide;

    // Map units around the city that a new player has explored with the option `Grown`.
    private const float GrownReach = 1500;

    // Map units cleared of fog around a building that scouts have found, if the tables name no range of sight for it. With the option
    // `Grown`, as much is clear around passes and the sanctuary.
    private const float DiscoveryReach = 200;

    protected override void Begin()
    {
        On<CS_FIND_OBJECT_CLEAR_FOG>(UncoverDiscovery);
        Command("FogAllClear", (Player player) => UncoverAll(player));
    }

    public override void Create(Player player) => UncoverAroundCity(player);

    public override void Return(Player player) => UncoverAroundCity(player);

    public override void Grow(Player player)
    {
        UncoverAround(player, player.Part<Character>().Position, GrownReach);
        foreach (var spot in Realm.Ground.Spots(EFieldObjectType.Pass).Concat(Realm.Ground.Spots(EFieldObjectType.LokiSanctuary)))
            UncoverAround(player, Ground.PlaceOf(spot), DiscoveryReach);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.Built, Subject: nameof(EBuildingType.Temple) })
            UncoverAroundCity(player);
    }

    public override void Login(Player player)
    {
        var whole = new BitCollection { bitSize = Chunks, rawValue = new byte[Chunks / 8] };
        var details = new List<FogUnitClearInfo>();
        foreach (var (chunk, bits) in player.Part<Explored>().Chunks)
        {
            if (IsUncovered(bits))
                Set(whole.rawValue, chunk);
            else
                details.Add(
                    new()
                    {
                        chunkIndex = (short)chunk,
                        unitClearData = new() { bitSize = CellsInChunk, rawValue = [.. bits] },
                    }
                );
        }
        player.Send(new SC_FOG_FULL_DATA { chunkClearInfo = whole, leftChunkDetail = details });
    }

    /// <summary>Whether the player has uncovered the place; false outside the world.</summary>
    public bool IsUncovered(Player player, Vector2 place) =>
        Ground.IsInWorld(place) && !HasFog(player, [((int)(place.X / CellSize), (int)(place.Y / CellSize))]);

    /// <summary>Whether the player has uncovered the place, or an object that sees for the player has it in sight now.</summary>
    public bool IsVisible(Player player, Vector2 place)
    {
        if (IsUncovered(player, place))
            return true;
        var (cell, allianceId) = (VisionRules.CellAt(place), Realm.Alliances.Of(player)?.Id);
        return Ground.IsInWorld(place)
            && Realm
                .Feature<MapFeature>()
                .Objects.Any(one =>
                    SeesFor(player, allianceId, one) && VisionRules.GetSeen(Realm.Tables, one.type, one.position).Contains(cell)
                );
    }

    // Whether the player sees what this object sees: a city or fort of the alliance, or a troop, scout or carriage of the player's own.
    private bool SeesFor(Player player, long? allianceId, FieldObjectData one) =>
        one switch
        {
            CityData city => city.allianceId == allianceId,
            AllianceBuildingData building => building.allianceId == allianceId && Realm.Feature<HoldingFeature>().IsStandingFort(building),
            UserTroopData troop => troop.characterId == player.CharacterId,
            ScoutObjectData scout => scout.characterId == player.CharacterId,
            AssistCarriageObjectData carriage => carriage.characterId == player.CharacterId,
            _ => false,
        };

    public bool HasFog(Player player, IEnumerable<(int X, int Y)> cells)
    {
        var chunks = player.Part<Explored>().Chunks;
        return cells
            .Select(static cell => UnitOf(cell.X, cell.Y))
            .Any(unit => !chunks.TryGetValue(unit.chunkIndex, out var bits) || !IsSet(bits, unit.unitIndex));
    }

    /// <summary>Uncovers what the city sees from its place. Also called after a teleport.</summary>
    public void UncoverAroundCity(Player player)
    {
        var character = player.Part<Character>();
        var rows = Realm.Tables.FieldObjectVision.GetDataNode(EFieldObjectType.City)?.SubTypeInfoList ?? [];
        if (rows.FirstOrDefault(row => row.SubType == character.Age.ToString()) is { } vision)
            UncoverAround(player, character.Position, vision.VisionRange);
    }

    public void UncoverAround(Player player, Vector2 place, float radius, EFogClearReason reason = EFogClearReason.System)
    {
        var centre = place / CellSize;
        var reach = radius / CellSize;
        var square = Square((int)(centre.X - reach), (int)(centre.Y - reach), (int)(2 * reach) + 2);
        Uncover(player, square.Where(cell => Vector2.Distance(new(cell.X + 0.5f, cell.Y + 0.5f), centre) <= reach), reason);
    }

    /// <summary>Returns the cells that one exploration from a place uncovers: a square that is aligned to its own size.</summary>
    public static IEnumerable<(int X, int Y)> BlockAt(Vector2 place, int range) =>
        Square((int)(place.X / CellSize) / range * range, (int)(place.Y / CellSize) / range * range, range);

    /// <summary>Uncovers cells, tells the player of those that were still fog, and returns how many they were.</summary>
    public int Uncover(Player player, IEnumerable<(int X, int Y)> cells, EFogClearReason reason)
    {
        var cleared = Mark(player, cells);
        if (player.IsOnline && (cleared.Count > 0 || reason == EFogClearReason.Mail))
            player.Send(new SC_FOG_CLEAR_UNIT { clearUnits = cleared, clearReason = reason });
        return cleared.Count;
    }

    public void UncoverAll(Player player)
    {
        Mark(player, Square(0, 0, Side));
        Login(player);
        Realm.Feature<AttainmentFeature>().Touch(player);
    }

    public bool IsAllUncovered(Player player) =>
        player.Part<Explored>().Chunks is { Count: Chunks } chunks && chunks.Values.All(IsUncovered);

    private void UncoverDiscovery(Player player, CS_FIND_OBJECT_CLEAR_FOG message)
    {
        var exists = Realm.Ground.Spots(message.objectType).Any(spot => Vector2.Distance(Ground.PlaceOf(spot), message.position) < 1);
        // The mail about the discovered building offers to clear the fog until the corners of the building's square of sight are clear, so
        // the uncovered circle has to reach these corners.
        var sight =
            Realm.Tables.FieldObjectVision.GetDataNode(message.objectType)?.SubTypeInfoList.Max(static row => row.VisionRange)
            ?? DiscoveryReach;
        if (exists)
            UncoverAround(player, message.position, (sight + CellSize) * MathF.Sqrt(2), EFogClearReason.Mail);
        player.Send(new SC_FIND_OBJECT_CLEAR_FOG { result = exists ? EResultCS.Success : EResultCS.FailedFieldObjectInvalidPosition });
    }

    private static List<FogUnitInfo> Mark(Player player, IEnumerable<(int X, int Y)> cells)
    {
        var chunks = player.Part<Explored>().Chunks;
        var cleared = new List<FogUnitInfo>();
        foreach (var (x, y) in cells)
        {
            var unit = UnitOf(x, y);
            if (!chunks.TryGetValue(unit.chunkIndex, out var bits))
            {
                bits = new byte[(CellsInChunk + 7) / 8];
                chunks[unit.chunkIndex] = bits;
            }
            if (IsSet(bits, unit.unitIndex))
                continue;
            Set(bits, unit.unitIndex);
            cleared.Add(unit);
        }
        return cleared;
    }

    private static IEnumerable<(int X, int Y)> Square(int left, int low, int size)
    {
        for (var x = Math.Max(left, 0); x < Math.Min(left + size, Side); x++)
        for (var y = Math.Max(low, 0); y < Math.Min(low + size, Side); y++)
            yield return (x, y);
    }

    private static FogUnitInfo UnitOf(int x, int y) =>
        new()
        {
            chunkIndex = (short)(x / ChunkSide + y / ChunkSide * ChunksInRow),
            unitIndex = (short)(x % ChunkSide + y % ChunkSide * ChunkSide),
        };

    private static bool IsUncovered(byte[] chunk) => chunk.Sum(static eight => BitOperations.PopCount(eight)) == CellsInChunk;

    private static bool IsSet(byte[] bits, int index) => (bits[index / 8] & 0x80 >> index % 8) != 0;

    private static void Set(byte[] bits, int index) => bits[index / 8] |= (byte)(0x80 >> index % 8);
}
