using System.Numerics;
using DataCenter;

namespace Verdanth;

public enum EVisionType
{
    None,

    /// <summary>The player has uncovered the cell for good.</summary>
    Permanent,

    /// <summary>Seen only as long as one of the player's troops, or a city or fort of the alliance, is near.</summary>
    Temporary,
}

/// <summary>
/// Which cells of the world the player has uncovered or sees now. The world is a square grid of cells. The server divides this grid into
/// square chunks, which have nothing to do with the chunks of the terrain. Its messages name a cell by the index of its chunk and by the
/// cell's index within the chunk, which is called the unit.
/// </summary>
public sealed class FogData
{
    // The length of a cell's side, in map units.
    public const int FogSize = VisionRules.CellSize;

    public const int FogLength = VisionRules.CellsInRow;
    public const int FogTotalAmount = FogLength * FogLength;

    // The server sends the fog in square chunks of cells. This is the number of chunks along one side of the world.
    public const int FogServerChunkSize = FogLength / FogServerUnitLength;

    // The number of cells along one side of a chunk.
    public const int FogServerUnitLength = VisionRules.CellsInChunkRow;

    // The number of chunks in the world.
    public const int Chunks = FogServerChunkSize * FogServerChunkSize;

    // The number of cells in a chunk.
    public const int Units = FogServerUnitLength * FogServerUnitLength;

    private readonly bool[] _permanent = new bool[FogTotalAmount];

    // For each cell, how many troops, cities and forts see it for the player now.
    private readonly ushort[] _temporary = new ushort[FogTotalAmount];

    private int _uncovered;

    public int PermanentVisionFogCount => IsChronicleFogClear ? FogTotalAmount : _uncovered;

    /// <summary>Raised when the player begins or ceases to see a cell that is not uncovered for good.</summary>
    public Signal<Vector2Int> OnVisionChanged { get; } = new();

    /// <summary>True when the whole fog has been lifted: then every cell counts as uncovered.</summary>
    public bool IsChronicleFogClear { get; set; }

    public bool IsAllCleared => PermanentVisionFogCount >= FogTotalAmount;

    public float GetExplorationProgressRatio() => PermanentVisionFogCount / (float)FogTotalAmount;

    public static bool IsValidFogIndex(Vector2Int cell) => cell.X is >= 0 and < FogLength && cell.Y is >= 0 and < FogLength;

    /// <summary>Returns the cell at a position. The cell may lie outside the grid.</summary>
    public static Vector2Int IndexAt(Vector2 place)
    {
        var (x, y) = VisionRules.CellAt(place);
        return new(x, y);
    }

    public static Vector2 CentreOf(Vector2Int cell) => new Vector2(cell.X + 0.5f, cell.Y + 0.5f) * FogSize;

    public static Vector2Int GetUnitIndex(int chunk, int unit) =>
        new(
            chunk % FogServerChunkSize * FogServerUnitLength + unit % FogServerUnitLength,
            chunk / FogServerChunkSize * FogServerUnitLength + unit / FogServerUnitLength
        );

    public EVisionType GetVision(Vector2Int cell)
    {
        if (!IsValidFogIndex(cell))
            return EVisionType.None;
        if (IsChronicleFogClear || _permanent[ArrayIndex(cell)])
            return EVisionType.Permanent;
        return _temporary[ArrayIndex(cell)] > 0 ? EVisionType.Temporary : EVisionType.None;
    }

    public bool IsIndexVisible(Vector2Int cell) => GetVision(cell) != EVisionType.None;

    /// <summary>
    /// The area around all cells that the camera shows and whose fog is fading now, in map units. It is empty if no fog is fading.
    /// </summary>
    public Area Changing { get; set; }

    /// <summary>
    /// Whether an object is shown. It is shown if there is no fog on its own cell, or on the cell to the left, below or to the lower left,
    /// where part of the object may be seen. Objects near fading cells are always shown.
    /// </summary>
    public bool IsAreaVisible(Vector2 place, float radius)
    {
        if (IsChronicleFogClear)
            return true;
        var cell = IndexAt(place);
        return IsIndexVisible(cell)
            || IsIndexVisible(new(cell.X - 1, cell.Y))
            || IsIndexVisible(new(cell.X, cell.Y - 1))
            || IsIndexVisible(new(cell.X - 1, cell.Y - 1))
            || Changing.Width > 0
                && MathUtil.CheckOverlap2D(Changing.X, Changing.Y, Changing.Right, Changing.Top, place.X, place.Y, radius * 2);
    }

    /// <summary>Uncovers a cell for good. Returns false when it was uncovered before or lies outside the grid.</summary>
    public bool Uncover(Vector2Int cell)
    {
        if (!IsValidFogIndex(cell) || _permanent[ArrayIndex(cell)])
            return false;
        _permanent[ArrayIndex(cell)] = true;
        _uncovered++;
        return true;
    }

    /// <summary>Changes by 1 how many objects see the cell for the player: upwards if `isSeen` is true, otherwise downwards.</summary>
    public void See(Vector2Int cell, bool isSeen)
    {
        if (!IsValidFogIndex(cell))
            return;
        var before = GetVision(cell);
        ref var count = ref _temporary[ArrayIndex(cell)];
        if (isSeen)
            count++;
        else if (count > 0)
            count--;
        if (GetVision(cell) != before)
            OnVisionChanged.Raise(cell);
    }

    /// <summary>Whether a message is valid: it has as many bytes as it says, and only names chunks that exist.</summary>
    public static bool IsSound(SC_FOG_FULL_DATA message)
    {
        return IsWhole(message.chunkClearInfo, Chunks)
            && message.leftChunkDetail.All(static detail =>
                detail is { chunkIndex: >= 0 and < Chunks } && IsWhole(detail.unitClearData, Units)
            );

        static bool IsWhole(BitCollection? bits, int most) =>
            bits is { bitSize: >= 0 } && Math.Min(bits.bitSize, most) <= (bits.rawValue?.Length ?? 0) * 8;
    }

    /// <summary>Uncovers exactly the cells that the message names, and covers all others again.</summary>
    public void InitializeData(SC_FOG_FULL_DATA message)
    {
        Array.Clear(_permanent);
        _uncovered = 0;
        IsChronicleFogClear = false;
        for (var chunk = 0; chunk < Chunks; chunk++)
            if (message.chunkClearInfo.Get(chunk))
                for (var unit = 0; unit < Units; unit++)
                    Uncover(GetUnitIndex(chunk, unit));
        foreach (var detail in message.leftChunkDetail)
        {
            for (var unit = 0; unit < Units; unit++)
                if (detail.unitClearData.Get(unit))
                    Uncover(GetUnitIndex(detail.chunkIndex, unit));
        }
    }

    /// <summary>
    /// Returns the fogged cell whose lower left corner is nearest to a position. Cells in `taken` are left out. Returns null if there is no
    /// such cell. Of equally near cells the leftmost wins, then the lowest.
    /// </summary>
    public Vector2Int? FindNearestFogIndex(Vector2 place, IReadOnlySet<Vector2Int> taken)
    {
        if (IsAllCleared)
            return null;
        var here = place / FogSize;
        Vector2Int? nearest = null;
        var least = float.MaxValue;
        for (var x = 0; x < FogLength; x++)
        for (var y = 0; y < FogLength; y++)
        {
            var distance = Vector2.DistanceSquared(here, new Vector2(x, y));
            if (distance >= least || GetVision(new(x, y)) != EVisionType.None || taken.Contains(new(x, y)))
                continue;
            (nearest, least) = (new(x, y), distance);
        }
        return nearest;
    }

    /// <summary>
    /// Returns the cells that a scout uncovers by exploring a position: a block of `range` x `range` cells, aligned to multiples of its
    /// size. Returns none for a range of 0, or beyond the map.
    /// </summary>
    public static IEnumerable<Vector2Int> GetExplorationBlock(Vector2 place, int range)
    {
        var cell = IndexAt(place);
        if (range < 1 || !IsValidFogIndex(cell))
            yield break;
        var (left, low) = (cell.X / range * range, cell.Y / range * range);
        for (var x = left; x < Math.Min(left + range, FogLength); x++)
        for (var y = low; y < Math.Min(low + range, FogLength); y++)
            yield return new(x, y);
    }

    /// <summary>Returns the cells just outside a block of cells, along its four sides. Cells outside the grid are left out.</summary>
    public static IEnumerable<Vector2Int> GetNeighbouringIndexList(IReadOnlyCollection<Vector2Int> cells)
    {
        if (cells.Count == 0)
            return [];
        var (left, right, low, high) = (
            cells.Min(static cell => cell.X),
            cells.Max(static cell => cell.X),
            cells.Min(static cell => cell.Y),
            cells.Max(static cell => cell.Y)
        );
        return cells
            .Where(cell => cell.Y == high)
            .Select(static cell => new Vector2Int(cell.X, cell.Y + 1))
            .Concat(cells.Where(cell => cell.Y == low).Select(static cell => new Vector2Int(cell.X, cell.Y - 1)))
            .Concat(cells.Where(cell => cell.X == left).Select(static cell => new Vector2Int(cell.X - 1, cell.Y)))
            .Concat(cells.Where(cell => cell.X == right).Select(static cell => new Vector2Int(cell.X + 1, cell.Y)))
            .Where(IsValidFogIndex)
            .Distinct();
    }

    /// <summary>
    /// Whether a scout may explore a block. The block must hold the player's city, or a path of visible cells must lead from the block to
    /// the city.
    /// </summary>
    public bool CanExploration(SelectFogIndexData block, Vector2 cityPosition)
    {
        var city = IndexAt(cityPosition);
        if (block.IndexDataGroup.Contains(city))
            return true;
        var isReached = new bool[FogTotalAmount];
        var open = new Stack<Vector2Int>(GetNeighbouringIndexList(block.IndexDataGroup));
        while (open.TryPop(out var cell))
        {
            if (!IsIndexVisible(cell) || isReached[ArrayIndex(cell)])
                continue;
            if (cell == city)
                return true;
            isReached[ArrayIndex(cell)] = true;
            open.Push(new(cell.X - 1, cell.Y));
            open.Push(new(cell.X + 1, cell.Y));
            open.Push(new(cell.X, cell.Y - 1));
            open.Push(new(cell.X, cell.Y + 1));
        }
        return false;
    }

    /// <summary>
    /// Returns the fogged cell that is nearest to a position, of those at the edge of the visible land around the city. Cells in `taken`
    /// are left out. Returns null if there is no such cell.
    /// </summary>
    public Vector2Int? FindNearestRim(Vector2 place, Vector2 cityPosition, IReadOnlySet<Vector2Int> taken)
    {
        var isReached = new bool[FogTotalAmount];
        var open = new Stack<Vector2Int>([IndexAt(cityPosition)]);
        Vector2Int? nearest = null;
        var least = float.MaxValue;
        while (open.TryPop(out var cell))
        {
            if (!IsValidFogIndex(cell) || isReached[ArrayIndex(cell)])
                continue;
            isReached[ArrayIndex(cell)] = true;
            if (IsIndexVisible(cell))
            {
                open.Push(new(cell.X - 1, cell.Y));
                open.Push(new(cell.X + 1, cell.Y));
                open.Push(new(cell.X, cell.Y - 1));
                open.Push(new(cell.X, cell.Y + 1));
                continue;
            }
            var distance = Vector2.DistanceSquared(place, CentreOf(cell));
            if (distance < least && !taken.Contains(cell))
                (nearest, least) = (cell, distance);
        }
        return nearest;
    }

    private static int ArrayIndex(Vector2Int cell) => cell.X + cell.Y * FogLength;
}
