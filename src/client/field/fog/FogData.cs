using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

public enum EVisionType
{
    None,

    /// <summary>Uncovered for good.</summary>
    Permanent,

    /// <summary>One of the player's own sees it now.</summary>
    Temporary,
}

/// <summary>
/// Which cells of the world the player has uncovered or sees now. The fog is a square grid; the server names its cells by chunks of 50 a
/// side and units in them.
/// </summary>
public sealed class FogData
{
    public const int FogSize = VisionRules.CellSize;
    public const int FogLength = 400;
    public const int FogTotalAmount = FogLength * FogLength;
    public const int FogServerChunkSize = 8;
    public const int FogServerUnitLength = 50;
    public const int Chunks = FogServerChunkSize * FogServerChunkSize;
    public const int Units = FogServerUnitLength * FogServerUnitLength;

    private readonly bool[] _permanent = new bool[FogTotalAmount];
    private readonly ushort[] _temporary = new ushort[FogTotalAmount];

    private int _uncovered;

    public int PermanentVisionFogCount => IsChronicleFogClear ? FogTotalAmount : _uncovered;

    /// <summary>Raised with a cell that one of the player's own has begun or ceased to see, while it is not uncovered.</summary>
    public Signal<Vector2Int> OnVisionChanged { get; } = new();

    /// <summary>The whole fog has been lifted: every cell counts as uncovered.</summary>
    public bool IsChronicleFogClear { get; set; }

    public bool IsAllCleared => PermanentVisionFogCount >= FogTotalAmount;

    public float GetExplorationProgressRatio() => PermanentVisionFogCount / (float)FogTotalAmount;

    public static bool IsValidFogIndex(Vector2Int cell) => cell.X is >= 0 and < FogLength && cell.Y is >= 0 and < FogLength;

    /// <summary>May lie outside the grid, as it does for "NaN".</summary>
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
        if (IsChronicleFogClear || _permanent[Place(cell)])
            return EVisionType.Permanent;
        return _temporary[Place(cell)] > 0 ? EVisionType.Temporary : EVisionType.None;
    }

    public bool IsIndexVisible(Vector2Int cell) => GetVision(cell) != EVisionType.None;

    /// <summary>The cells whose fog comes or goes on the screen now, in units of the map; empty when there are none.</summary>
    public Area Changing { get; set; }

    /// <summary>
    /// An object stands in the light when its own cell does, or the one to the left, below, or between the two: part of it may stand
    /// out of the fog. While fog changes, whatever is near is visible.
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

    /// <summary>False when it was uncovered before, or is none of the map's.</summary>
    public bool Uncover(Vector2Int cell)
    {
        if (!IsValidFogIndex(cell) || _permanent[Place(cell)])
            return false;
        _permanent[Place(cell)] = true;
        _uncovered++;
        return true;
    }

    /// <summary>One more of the player's own sees the cell, or one less.</summary>
    public void See(Vector2Int cell, bool isSeen)
    {
        if (!IsValidFogIndex(cell))
            return;
        var before = GetVision(cell);
        ref var count = ref _temporary[Place(cell)];
        if (isSeen)
            count++;
        else if (count > 0)
            count--;
        if (GetVision(cell) != before)
            OnVisionChanged.Raise(cell);
    }

    /// <summary>False for a message with fewer bytes than it says, or with a chunk that does not exist.</summary>
    public static bool IsSound(SC_FOG_FULL_DATA message)
    {
        return IsWhole(message.chunkClearInfo, Chunks)
            && message.leftChunkDetail.All(static detail =>
                detail is { chunkIndex: >= 0 and < Chunks } && IsWhole(detail.unitClearData, Units)
            );

        static bool IsWhole(BitCollection? bits, int most) =>
            bits is { bitSize: >= 0 } && Math.Min(bits.bitSize, most) <= (bits.rawValue?.Length ?? 0) * 8;
    }

    /// <summary>All that was uncovered is told anew: what the message leaves out is fog again.</summary>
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
    /// The fogged cell that lies nearest to a place, but for those that are taken; of equals the one more to the left, then the lower one.
    /// Null when there is none.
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
    /// The cells that one exploration from there uncovers: a block that is aligned to its own size. None for a scout without range, or
    /// beyond the map.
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

    /// <summary>The cells of the grid that lie just outside a group, beside those that touch the sides of its box.</summary>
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
    /// A block may be explored when it holds the city, or when cells with vision lead from its edge to the city: uncovered ones, and those
    /// that the player's own see now.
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
            if (!IsIndexVisible(cell) || isReached[Place(cell)])
                continue;
            if (cell == city)
                return true;
            isReached[Place(cell)] = true;
            open.Push(new(cell.X - 1, cell.Y));
            open.Push(new(cell.X + 1, cell.Y));
            open.Push(new(cell.X, cell.Y - 1));
            open.Push(new(cell.X, cell.Y + 1));
        }
        return false;
    }

    /// <summary>The fogged cell nearest to a place that borders on what the player sees from the city on; null when there is none.</summary>
    public Vector2Int? FindNearestRim(Vector2 place, Vector2 cityPosition, IReadOnlySet<Vector2Int> taken)
    {
        var isReached = new bool[FogTotalAmount];
        var open = new Stack<Vector2Int>([IndexAt(cityPosition)]);
        Vector2Int? nearest = null;
        var least = float.MaxValue;
        while (open.TryPop(out var cell))
        {
            if (!IsValidFogIndex(cell) || isReached[Place(cell)])
                continue;
            isReached[Place(cell)] = true;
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

    private static int Place(Vector2Int cell) => cell.X + cell.Y * FogLength;
}
