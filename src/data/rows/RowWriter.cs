/*
 * Encodes a tree of nodes as MessagePack, where each row is an array whose members are known only
 * by position. A node's `Write` calls `Row` with its member count and then one method per member,
 * in the order in which its `Read` takes them: `TableRoot` calls `Row(2)`, `List`, `Map`. For
 * child rows, control goes back to their own `Write`, with this struct passed by reference so that
 * all continue at one output position.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using MessagePack;

namespace DataCenter;

/// <summary>Writes rows in the form that `RowReader` reads.</summary>
internal ref struct RowWriter(MessagePackWriter wire)
{
    private MessagePackWriter _wire = wire;

    public readonly MessagePackWriter Wire => _wire;

    /// <summary>Begins a row with this number of members.</summary>
    public void Row(int members) => _wire.WriteArrayHeader(members);

    public void Text(string? value) => _wire.Write(value);

    public void Int(int value) => _wire.Write(value);

    public void Long(long value) => _wire.Write(value);

    public void Float(float value) => _wire.Write(value);

    public void Double(double value) => _wire.Write(value);

    public void Bool(bool value) => _wire.Write(value);

    public void Enum(short value) => _wire.Write(value);

    public void Vector(Vector3 value) => VectorFormatter.Write(ref _wire, value);

    public void IntOrNull(int? value)
    {
        if (!Nil(value is null))
            _wire.Write(value!.Value);
    }

    public void LongOrNull(long? value)
    {
        if (!Nil(value is null))
            _wire.Write(value!.Value);
    }

    public void FloatOrNull(float? value)
    {
        if (!Nil(value is null))
            _wire.Write(value!.Value);
    }

    public void BoolOrNull(bool? value)
    {
        if (!Nil(value is null))
            _wire.Write(value!.Value);
    }

    public void EnumOrNull(short? value)
    {
        if (!Nil(value is null))
            _wire.Write(value!.Value);
    }

    public void Node(Node? node)
    {
        if (!Nil(node is null))
            node!.Write(ref this);
    }

    /// <summary>
    /// Rows get no nil check, because `RowReader.List` expects an array header for each of them.
    /// </summary>
    public void List(Node[] rows)
    {
        _wire.WriteArrayHeader(rows.Length);
        foreach (var row in rows)
            row.Write(ref this);
    }

    public void Map<TKey, T>(Dictionary<TKey, T> map)
        where TKey : notnull
        where T : Node
    {
        // `RowReader.Map` skips this whole value and rebuilds the dictionary from the list, but it
        // must still fill its position in the row.
        _wire.WriteMapHeader(map.Count);
        foreach (var (key, row) in map)
        {
            Key(key);
            row.Write(ref this);
        }
    }

    // Boxing the keys is slow, but only `cook` writes tables.
    private void Key(object? key)
    {
        // Strings and ints are also `IConvertible`, so their cases must come before the one for
        // enumerations. A tuple becomes an array: ("a", 5) gives a header of 2, then "a", then 5.
        switch (key)
        {
            case string text:
                _wire.Write(text);
                break;
            case int number:
                _wire.Write(number);
                break;
            case ITuple parts:
                _wire.WriteArrayHeader(parts.Length);
                for (var i = 0; i < parts.Length; i++)
                    Key(parts[i]);

                break;
            case IConvertible member:
                _wire.Write((short)member.ToInt64(null));
                break;
            default:
                throw new NotSupportedException($"{key?.GetType()} is no key of a table.");
        }
    }

    /// <summary>
    /// Returns true once nil is written, so that the caller writes exactly one value either way and
    /// later members keep their positions.
    /// </summary>
    private bool Nil(bool missing)
    {
        if (missing)
            _wire.WriteNil();

        return missing;
    }
}
