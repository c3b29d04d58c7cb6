using System.Numerics;
using MessagePack;

namespace DataCenter;

/// <summary>
/// Reads rows from a blob. A row is stored as an array of its members. Missing members keep their defaults, and surplus ones are skipped.
/// </summary>
internal ref struct RowReader(MessagePackReader wire)
{
    // More than any table needs. Without a limit, a damaged blob could overflow the stack.
    private const int DeepestRow = 100;

    private MessagePackReader _wire = wire;
    private int _left = 1;
    private int _depth;

    public readonly MessagePackReader Wire => _wire;

    public string Text() => Next() ? _wire.ReadString()! : null!;

    public int Int() => Next() ? _wire.ReadInt32() : 0;

    public long Long() => Next() ? _wire.ReadInt64() : 0;

    public float Float() => Next() ? _wire.ReadSingle() : 0;

    public double Double() => Next() ? _wire.ReadDouble() : 0;

    public bool Bool() => Next() && _wire.ReadBoolean();

    public short Enum() => Next() ? _wire.ReadInt16() : (short)0;

    public int? IntOrNull() => HasValue() ? _wire.ReadInt32() : null;

    public long? LongOrNull() => HasValue() ? _wire.ReadInt64() : null;

    public float? FloatOrNull() => HasValue() ? _wire.ReadSingle() : null;

    public bool? BoolOrNull() => HasValue() ? _wire.ReadBoolean() : null;

    public short? EnumOrNull() => HasValue() ? _wire.ReadInt16() : null;

    public Vector3 Vector() => Next() ? VectorFormatter.Read(ref _wire) : default;

    /// <summary>Skips one member.</summary>
    public void Skip()
    {
        if (Next())
            _wire.Skip();
    }

    public T Node<T>()
        where T : Node, new() => HasValue() ? Row<T>() : null!;

    public T[] List<T>()
        where T : Node, new()
    {
        if (!HasValue())
            return [];

        var rows = new T[_wire.ReadArrayHeader()];
        for (var i = 0; i < rows.Length; i++)
            rows[i] = Row<T>();

        return rows;
    }

    /// <summary>
    /// Returns a dictionary of the rows by their key. Blobs also contain the dictionaries, but with copies of the rows, so those are
    /// skipped.
    /// </summary>
    public Dictionary<TKey, T> Map<TKey, T>(T[] rows)
        where TKey : notnull
        where T : Node, IKeyed<TKey>
    {
        Skip();
        return rows.Length == 0 ? [] : Maps.ByKey<TKey, T>(rows);
    }

    /// <summary>Returns a dictionary of the rows by their second key.</summary>
    public Dictionary<TKey, T> IndexMap<TKey, T>(T[] rows)
        where TKey : notnull
        where T : Node, IIndexed<TKey>
    {
        Skip();
        return rows.Length == 0 ? [] : Maps.ByIndex<TKey, T>(rows);
    }

    private T Row<T>()
        where T : Node, new()
    {
        var left = _left;
        _depth++;
        if (_depth > DeepestRow)
            throw new MessagePackSerializationException("The rows are nested too deeply.");

        _left = _wire.ReadArrayHeader();
        var row = new T();
        row.Read(ref this);
        while (Next())
            _wire.Skip();

        _depth--;
        _left = left;
        return row;
    }

    private bool Next() => _left-- > 0;

    private bool HasValue() => Next() && !_wire.TryReadNil();
}
