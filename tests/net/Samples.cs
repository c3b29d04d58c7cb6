/*
 * Builds randomly filled messages and records by reflection and encodes them a second way, as a
 * yardstick for the serializers under test. Make creates an object and gives each public field a
 * result of Value, which calls Make again for nested records. Bytes walks the same fields in the
 * same order through Write. Both rely on Fields for that order, so a change there alters the
 * expected encoding as well as the samples. The only changing state is the random generator, so
 * equal seeds with equal calls give equal objects.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using NetworkMessage;
using OBase.Network;

namespace Tests.Net;

/// <summary>
/// Objects of any wire type with random contents, and their bytes put together field by field from the rules of the
/// protocol: slow, and independent of the generated code.
/// </summary>
internal sealed class Samples(int seed)
{
    /// <summary>
    /// Maps a type to the registered records that are or derive from it. Bases starts with the type
    /// itself, so a registered record is always among its own kinds.
    /// </summary>
    private static readonly ILookup<Type, Type> Kinds = RecordRegistry
        .All.SelectMany(record => Bases(record.Type).Select(parent => (Parent: parent, record.Type)))
        .ToLookup(pair => pair.Parent, pair => pair.Type);

    private static readonly Dictionary<Type, RecordInfo> Records = RecordRegistry.All.ToDictionary(record => record.Type);

    private readonly Random _random = new(seed);

    public INetworkSerializable Make(MessageInfo info) => (INetworkSerializable)Make(info.Create().GetType());

    public object Make(Type type)
    {
        // A tagged record carries its id on the wire, so a derived type may stand in its place,
        // and one is drawn at random. An untagged record must be exactly the requested type, since
        // a reader could not tell the difference.
        if (Records.TryGetValue(type, out var record) && record.Tagged)
            type = Kinds[type].ElementAt(_random.Next(Kinds[type].Count()));
        var made = Activator.CreateInstance(type)!;
        foreach (var field in Fields(type))
            field.SetValue(made, Value(field.FieldType));
        return made;
    }

    private object Value(Type type)
    {
        // The number is drawn from the full range of the underlying type, so most enum values have
        // no name. Code under test must carry them unchanged.
        if (type.IsEnum)
            return Enum.ToObject(type, Value(Enum.GetUnderlyingType(type)));
        if (type.IsArray || type.IsGenericType)
        {
            var item = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            // Zero to three items, so empty collections occur regularly.
            var items = Array.CreateInstance(item, _random.Next(4));
            for (int i = 0; i < items.Length; i++)
                items.SetValue(Value(item), i);
            // items is typed as Array, so it is passed as one constructor argument. Typed as
            // object[], it would be spread over the parameters and no longer match the constructor
            // that takes a collection.
            return type.IsArray ? items : Activator.CreateInstance(type, items)!;
        }
        // Up to three letters outside ASCII and then a 0 or 1, so the string is never empty and a
        // one-byte encoding would damage it.
        if (type == typeof(string))
            return new string('ẃ', _random.Next(4)) + _random.Next(2);
        if (type == typeof(bool))
            return _random.Next(2) == 1;
        if (type == typeof(byte))
            return (byte)_random.Next();
        if (type == typeof(short))
            return (short)_random.Next();
        if (type == typeof(ushort))
            return (ushort)_random.Next();
        if (type == typeof(int))
            return _random.Next(int.MinValue, int.MaxValue);
        if (type == typeof(long))
            return _random.NextInt64(long.MinValue, long.MaxValue);
        if (type == typeof(float))
            return _random.NextSingle();
        if (type == typeof(double))
            return _random.NextDouble();
        if (type == typeof(Vector2))
            return new Vector2(_random.NextSingle(), _random.NextSingle());
        // Ticks stay below the latest date the reader knows, and the kind is fixed to UTC because
        // ToBinary encodes the kind too.
        if (type == typeof(DateTime))
            return new DateTime(_random.NextInt64(WireReader.LatestDate.Ticks), DateTimeKind.Utc);
        // Whatever is left is taken for a record. A new simple field type needs its own case above
        // and another in Write, or it would be built and encoded field by field.
        return Make(type);
    }

    public static byte[] Bytes(object value)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        Write(writer, value);
        return stream.ToArray();
    }

    private static void Write(BinaryWriter writer, object value)
    {
        switch (value)
        {
            // An enum is written with the width of its underlying type, so one based on byte takes
            // a single byte.
            case Enum:
                Write(writer, Convert.ChangeType(value, Enum.GetUnderlyingType(value.GetType())));
                break;
            case bool it:
                writer.Write(it);
                break;
            case byte it:
                writer.Write(it);
                break;
            case short it:
                writer.Write(it);
                break;
            case ushort it:
                writer.Write(it);
                break;
            case int it:
                writer.Write(it);
                break;
            case long it:
                writer.Write(it);
                break;
            case float it:
                writer.Write(it);
                break;
            case double it:
                writer.Write(it);
                break;
            case DateTime it:
                writer.Write(it.ToBinary());
                break;
            case Vector2 it:
                writer.Write(it.X);
                writer.Write(it.Y);
                break;
            // An empty string is a bare zero, without the terminator that other strings carry.
            case string { Length: 0 }:
                writer.Write(0);
                break;
            case string it:
                // The negative count says that UTF-16 units follow, and it includes the
                // terminating zero. "ẃ1" gives -3 and then three units, ten bytes in all.
                writer.Write(-it.Length - 1);
                foreach (char letter in it + '\0')
                    writer.Write((ushort)letter);
                break;
            case ICollection items:
                writer.Write(items.Count);
                foreach (var item in items)
                    Write(writer, item);
                break;
            default:
                // The tag comes from the runtime type and stands before the fields, so that a
                // reader knows which type to create.
                if (Records.TryGetValue(value.GetType(), out var record) && record.Tagged)
                    writer.Write(record.Id);
                if (value is INetworkSerializable message)
                    writer.Write(MessageRegistry.Of(message).Id);
                // A null field has no encoding here: Write would fail on value.GetType(). Objects
                // passed to Bytes must therefore have their strings, lists and records set.
                foreach (var field in Fields(value.GetType()))
                    Write(writer, field.GetValue(value)!);
                break;
        }
    }

    /// <summary>
    /// Fields of the base class come first, then those of each derived class. DeclaredOnly keeps
    /// inherited fields from appearing twice, and sorting by MetadataToken restores the order of
    /// declaration, which GetFields does not promise.
    /// </summary>
    private static IEnumerable<FieldInfo> Fields(Type type) =>
        Bases(type)
            .Reverse()
            .SelectMany(one =>
                one.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly).OrderBy(field => field.MetadataToken)
            );

    /// <summary>
    /// Goes from the type itself upwards and stops before object; Fields reverses this order.
    /// </summary>
    private static IEnumerable<Type> Bases(Type type)
    {
        for (var one = type; one != null && one != typeof(object); one = one.BaseType)
            yield return one;
    }
}
