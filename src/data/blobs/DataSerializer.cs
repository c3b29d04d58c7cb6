using System.Runtime.CompilerServices;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;

namespace DataCenter;

/// <summary>
/// The stored form of everything that the game keeps as MessagePack: tables, and dictionaries of texts in preference files.
/// </summary>
public static class DataSerializer
{
    /// <summary>Values of 64 bytes and more are compressed as one LZ4 block.</summary>
    public static MessagePackSerializerOptions Options { get; } =
        new MessagePackSerializerOptions(new Resolver()).WithCompression(MessagePackCompression.Lz4Block);

    /// <summary>Makes these options the ones that the serializer uses where none are given.</summary>
    public static void Register() => MessagePackSerializer.DefaultOptions = Options;

    // Answers for the types that are stored, and for no other: a type without a form of its own is refused instead of guessed at.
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
            {
                return Make(typeof(NodeFormatter<>), type);
            }

            if (type.IsEnum)
            {
                return Make(typeof(EnumFormatter<>), type);
            }

            if (Nullable.GetUnderlyingType(type) is { IsEnum: true } member)
            {
                return Make(typeof(NullableFormatter<>), member);
            }

            if (type == typeof(System.Numerics.Vector3))
            {
                return new VectorFormatter();
            }

            return type == typeof(Dictionary<string, string>) ? new DictionaryFormatter<string, string>() : null;
        }

        private static object? Make(Type formatter, Type type) => Activator.CreateInstance(formatter.MakeGenericType(type));
    }
}

/// <summary>A root or a row on its own, in the form that it has within a table.</summary>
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

/// <summary>Every enumeration travels as a 16-bit number, whatever its own size.</summary>
internal sealed class EnumFormatter<T> : IMessagePackFormatter<T>
    where T : struct, Enum
{
    public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
    {
        // Little-endian: the value's own size takes the low bytes, or the sign goes on above them.
        long number = reader.ReadInt16();
        return Unsafe.As<long, T>(ref number);
    }

    public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options) =>
        writer.Write((short)((IConvertible)value).ToInt64(null));
}
