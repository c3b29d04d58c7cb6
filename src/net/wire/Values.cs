using System.Numerics;

namespace NetworkMessage;

/// <summary>The id of a building, job, item, troop or object on the map.</summary>
public readonly struct ObjectIdType(long objectId) : IEquatable<ObjectIdType>
{
    public static readonly ObjectIdType Null;

    public readonly long objectId = objectId;

    public long AsPrimitive() => objectId;

    public bool Equals(ObjectIdType other) => objectId == other.objectId;

    public override bool Equals(object? other) => other is ObjectIdType id && Equals(id);

    public override int GetHashCode() => (int)objectId;

    public override string ToString() => objectId.ToString();

    public static bool operator ==(ObjectIdType left, ObjectIdType right) => left.objectId == right.objectId;

    public static bool operator !=(ObjectIdType left, ObjectIdType right) => left.objectId != right.objectId;
}

/// <summary>A cell of the grid that divides the world map into alliances' territories.</summary>
[Record]
public partial struct TerritoryIndex(int x, int y) : IEquatable<TerritoryIndex>
{
    public int x = x;
    public int y = y;

    public readonly bool Equals(TerritoryIndex other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? other) => other is TerritoryIndex index && Equals(index);

    public override readonly int GetHashCode() => HashCode.Combine(x, y);

    public override readonly string ToString() => $"x:{x}, y:{y}";

    public static bool operator ==(TerritoryIndex left, TerritoryIndex right) => left.Equals(right);

    public static bool operator !=(TerritoryIndex left, TerritoryIndex right) => !left.Equals(right);
}

/// <summary>A square of territory cells, and which of them are occupied.</summary>
[Record]
public partial struct OccupationFlags
{
    /// <summary>One bit for each cell, set when it is occupied. A negative value means that all are.</summary>
    public int flags;
    public TerritoryIndex baseIndex;
    public byte size;

    /// <summary>
    /// Returns the occupied cells, column by column. From the 33rd cell on, the bits are used again from the first, as the server does it.
    /// </summary>
    public readonly List<TerritoryIndex> GetIndexes()
    {
        var cells = new List<TerritoryIndex>();
        for (int column = 0; column < size; column++)
        for (int row = 0; row < size; row++)
            if (flags < 0 || (flags & 1 << (column + row * size)) != 0)
                cells.Add(new TerritoryIndex(baseIndex.x + column, baseIndex.y + row));
        return cells;
    }

    public override readonly string ToString() => $"size:{size}, x:{baseIndex.x}, y:{baseIndex.y}, flags:{flags}";
}

/// <summary>A map position with the field names that mail documents use. In a message it is sent like any other position.</summary>
public struct OBaseVector2(float x, float y)
{
    public float X = x;
    public float Y = y;

    public static implicit operator Vector2(OBaseVector2 position) => new(position.X, position.Y);

    public static implicit operator OBaseVector2(Vector2 position) => new(position.X, position.Y);
}
