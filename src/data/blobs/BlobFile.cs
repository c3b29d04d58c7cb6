using System.Buffers.Binary;
using System.Numerics;
using MessagePack;

namespace DataCenter;

/// <summary>
/// A blob: the tables' values back to back, each complete in itself, then a seal that tells which game cooked them
/// and that no byte has changed. Readers of the tables alone never look behind the last value.
/// </summary>
internal static class BlobFile
{
    private const int SealSize = 16;
    private static ReadOnlySpan<byte> Mark => "DATA"u8;

    public static byte[] Write(IEnumerable<TableLoader> tables)
    {
        using var bytes = new MemoryStream();
        foreach (var table in tables)
        {
            bytes.Write(table.Write(DataSerializer.Options));
        }

        var content = bytes.GetBuffer().AsSpan(0, (int)bytes.Length);
        Span<byte> seal = stackalloc byte[SealSize];
        Mark.CopyTo(seal);
        BinaryPrimitives.WriteUInt64LittleEndian(seal[4..], Schema.Hash);
        BinaryPrimitives.WriteUInt32LittleEndian(seal[12..], Sum(content));
        bytes.Write(seal);
        return bytes.ToArray();
    }

    /// <summary>
    /// Reads every table of a blob or throws at the first that cannot be read. The tables before it stay; a table is never half there.
    /// </summary>
    public static void Read(ReadOnlyMemory<byte> bytes, IReadOnlyList<TableLoader> tables)
    {
        CheckSeal(bytes.Span);

        // Each value tells its own length, so where one ends is known before any is read, and all are read side by side.
        var ends = new List<int>(tables.Count);
        var reader = new MessagePackReader(bytes);
        try
        {
            while (ends.Count < tables.Count)
            {
                reader.Skip();
                ends.Add((int)reader.Consumed);
            }
        }
        catch (Exception e) when (e is EndOfStreamException or MessagePackSerializationException)
        {
            // The values before it are good.
        }

        var whole = ends.Count;
        var roots = new Node?[whole];
        var faults = new Exception?[whole];
        Parallel.For(
            0,
            whole,
            i =>
            {
                var start = i == 0 ? 0 : ends[i - 1];
                try
                {
                    roots[i] = tables[i].Read(bytes[start..ends[i]], DataSerializer.Options);
                }
                catch (Exception e)
                {
                    faults[i] = e.InnerException ?? e;
                }
            }
        );

        for (var i = 0; i < tables.Count; i++)
        {
            if (i == whole || faults[i] is not null)
            {
                throw new InvalidDataException(
                    $"The table {tables[i].Table} cannot be read: {(i == whole ? "the data ends before it" : faults[i]!.Message)}"
                );
            }

            tables[i].Restore(roots[i]);
        }
    }

    private static void CheckSeal(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length < SealSize || !bytes[^SealSize..^12].SequenceEqual(Mark))
        {
            return;
        }

        if (BinaryPrimitives.ReadUInt64LittleEndian(bytes[^12..]) != Schema.Hash)
        {
            throw new InvalidDataException("The design data was cooked for another version of the game. Cook the content again.");
        }

        if (BinaryPrimitives.ReadUInt32LittleEndian(bytes[^4..]) != Sum(bytes[..^SealSize]))
        {
            throw new InvalidDataException("The design data is damaged. Cook the content again.");
        }
    }

    private static uint Sum(ReadOnlySpan<byte> bytes)
    {
        var sum = 0u;
        for (; bytes.Length >= 8; bytes = bytes[8..])
        {
            sum = BitOperations.Crc32C(sum, BinaryPrimitives.ReadUInt64LittleEndian(bytes));
        }

        foreach (var last in bytes)
        {
            sum = BitOperations.Crc32C(sum, last);
        }

        return sum;
    }
}
