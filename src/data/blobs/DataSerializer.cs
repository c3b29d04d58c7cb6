using System.Runtime.CompilerServices;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

namespace DataCenter;

/// <summary>The MessagePack form in which the game stores tables, and dictionaries of texts in preference files.</summary>
public static class DataSerializer
{
    /// <summary>Values of 64 bytes and more are compressed as one LZ4 block.</summary>
    public static MessagePackSerializerOptions Options { get; } =
        new MessagePackSerializerOptions(new Resolver()).WithCompression(MessagePackCompression.Lz4Block);

    /// <summary>Makes these options the default of the MessagePack serializer.</summary>
    public static void Register() => MessagePackSerializer.DefaultOptions = Options;

    // Returns formatters only for the types that the game stores. Any other type is refused, so that nothing is stored in a form that
    // nobody chose.
    private sealed class Resolver : IFormatterResolver
    {
        public IMessagePackFormatter<T>? GetFormatter<T>() => Cache<T>.Formatter;

        private static class Cache<T>
        {
            public static readonly IMessagePackFormatter<T>? Formatter =
                Create(typeof(T)) as IMessagePackFormatter<T> ?? BuiltinResolver.Instance.GetFormatter<T>();
        }

        private static object? Create(Type type)
        {
            if (type.IsSubclassOf(typeof(Node)))
                return Make(typeof(NodeFormatter<>), type);

            if (type.IsEnum)
                return Make(typeof(EnumFormatter<>), type);

            if (Nullable.GetUnderlyingType(type) is { IsEnum: true } member)
                return Make(typeof(NullableFormatter<>), member);

            if (type == typeof(System.Numerics.Vector3))
                return new VectorFormatter();

            return type == typeof(Dictionary<string, string>) ? new DictionaryFormatter<string, string>() : null;
        }

        private static object? Make(Type formatter, Type type) => Activator.CreateInstance(formatter.MakeGenericType(type));
    }
}

/// <summary>Reads and writes a single root or row, in the same form as within a table.</summary>
internal sealed class NodeFormatter<T> : IMessagePackFormatter<T?>
    where T : Node, new()
{
    public T? Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        var row = new RowReader(reader);
        var node = row.Node<T>();
        reader = row.Wire;
        return node;
    }

    public void Serialize(ref MessagePackWriter writer, T? value, MessagePackSerializerOptions options)
    {
        var row = new RowWriter(writer);
        row.Node(value);
        writer = row.Wire;
    }
}

/// <summary>Stores every enumeration as a 16-bit number, whatever its underlying type.</summary>
internal sealed class EnumFormatter<T> : IMessagePackFormatter<T>
    where T : struct, Enum
{
    public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        // Takes the lowest bytes of the number, as many as the enumeration has. In little-endian order these come first.
        long number = reader.ReadInt16();
        return Unsafe.As<long, T>(ref number);
    }

    public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options) =>
        writer.Write((short)((IConvertible)value).ToInt64(null));
}
