/*
 * Puts the whole wire form of a vector into the static Read and Write, to which the formatter's
 * interface methods only forward, so callers with or without serializer options get the same
 * bytes.
 */
using System.Numerics;
using MessagePack;
using MessagePack.Formatters;

namespace DataCenter;

/// <summary>Stores a vector as an array of its three floats.</summary>
internal sealed class VectorFormatter : IMessagePackFormatter<Vector3>
{
    public static Vector3 Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            throw new InvalidOperationException("typecode is null, struct not supported");

        // Components that a shorter array lacks stay 0, so [1, 2] gives (1, 2, 0).
        var vector = default(Vector3);
        var count = reader.ReadArrayHeader();
        for (var i = 0; i < count; i++)
        {
            // Elements after the third must still be consumed, or the reader would stop inside the
            // array and the next value would be misread.
            if (i < 3)
                vector[i] = reader.ReadSingle();
            else
                reader.Skip();
        }

        return vector;
    }

    public static void Write(ref MessagePackWriter writer, Vector3 value)
    {
        writer.WriteArrayHeader(3);
        writer.Write(value.X);
        writer.Write(value.Y);
        writer.Write(value.Z);
    }

    public Vector3 Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) => Read(ref reader);

    public void Serialize(ref MessagePackWriter writer, Vector3 value, MessagePackSerializerOptions options) => Write(ref writer, value);
}
