using System.Numerics;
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
    public const int FogSize = 20,
        FogLength = 400,
        FogTotalAmount = FogLength * FogLength;
    public const int FogServerChunkSize = 8,
        FogServerUnitLength = 50;

    private readonly bool[] _permanent = new bool[FogTotalAmount];
    private readonly ushort[] _temporary = new ushort[FogTotalAmount];

    public int PermanentVisionFogCount { get; private set; }

    /// <summary>The whole fog has been lifted.</summary>
    public bool IsChronicleFogClear { get; set; }

    public bool IsAllCleared => IsChronicleFogClear || PermanentVisionFogCount >= FogTotalAmount;

    public float GetExplorationProgressRatio() => IsChronicleFogClear ? 1 : PermanentVisionFogCount / (float)FogTotalAmount;

    public static bool IsValidFogIndex(Vector2Int cell) => cell.X is >= 0 and < FogLength && cell.Y is >= 0 and < FogLength;

    /// <summary>May lie outside the grid.</summary>
    public static Vector2Int IndexAt(Vector2 place) => new((int)MathF.Floor(place.X / FogSize), (int)MathF.Floor(place.Y / FogSize));

    public static Vector2Int GetUnitIndex(int chunk, int unit) =>
        new(
            chunk % FogServerChunkSize * FogServerUnitLength + unit % FogServerUnitLength,
            chunk / FogServerChunkSize * FogServerUnitLength + unit / FogServerUnitLength
        );

    public EVisionType GetVision(Vector2Int cell) =>
        !IsValidFogIndex(cell) ? EVisionType.None
        : _permanent[Place(cell)] ? EVisionType.Permanent
        : _temporary[Place(cell)] > 0 ? EVisionType.Temporary
        : EVisionType.None;

    public bool IsIndexVisible(Vector2Int cell) => GetVision(cell) != EVisionType.None;

    /// <summary>The cells whose fog comes or goes on the screen now, in units of the map; empty when there are none.</summary>
    public Area Changing { get; set; }

    /// <summary>
    /// An object stands in the light when its own cell does, or the one to the left, below, or between the two: the fog is drawn a little
    /// lower than it lies. While fog changes, whatever is near is visible.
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
        PermanentVisionFogCount++;
        return true;
    }

    /// <summary>One more of the player's own sees the cell, or one less.</summary>
    public void See(Vector2Int cell, bool isSeen)
    {
        if (!IsValidFogIndex(cell))
            return;
        ref var count = ref _temporary[Place(cell)];
        if (isSeen)
            count++;
        else if (count > 0)
            count--;
    }

    /// <summary>All that was uncovered is told anew: what the message leaves out is fog again.</summary>
    public void InitializeData(SC_FOG_FULL_DATA message)
    {
        Array.Clear(_permanent);
        PermanentVisionFogCount = 0;
        IsChronicleFogClear = false;
        for (var chunk = 0; chunk < FogServerChunkSize * FogServerChunkSize; chunk++)
            if (message.chunkClearInfo.Get(chunk))
                for (var unit = 0; unit < FogServerUnitLength * FogServerUnitLength; unit++)
                    Uncover(GetUnitIndex(chunk, unit));
        foreach (var detail in message.leftChunkDetail)
        {
            if (detail.chunkIndex is < 0 or >= FogServerChunkSize * FogServerChunkSize)
                continue;
            for (var unit = 0; unit < FogServerUnitLength * FogServerUnitLength; unit++)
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

    private static int Place(Vector2Int cell) => cell.X + cell.Y * FogLength;
}
