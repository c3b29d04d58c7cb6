using System.Buffers.Binary;
using System.Numerics;
using MessagePack;

namespace DataCenter;

/// <summary>
/// A blob: the values of several tables one after another, then a seal. The seal tells whether the tables' columns still have the types
/// that they had when the blob was cooked, and whether a byte has changed since. Programs that only want the tables can ignore the seal.
/// </summary>
internal static class BlobFile
{
    private const int SealSize = 16;
    private static ReadOnlySpan<byte> Mark => "DATA"u8;

    public static byte[] Write(IEnumerable<TableLoader> tables)
    {
        using var bytes = new MemoryStream();
        foreach (var table in tables)
            bytes.Write(table.Write(DataSerializer.Options));

        var content = bytes.GetBuffer().AsSpan(0, (int)bytes.Length);
        Span<byte> seal = stackalloc byte[SealSize];
        Mark.CopyTo(seal);
        BinaryPrimitives.WriteUInt64LittleEndian(seal[4..], Schema.Hash);
        BinaryPrimitives.WriteUInt32LittleEndian(seal[12..], Sum(content));
        bytes.Write(seal);
        return bytes.ToArray();
    }

    /// <summary>
    /// Reads all tables of a blob. Throws at the first table that can't be read. The tables before it are kept; no table is ever half read.
    /// </summary>
    public static void Read(ReadOnlyMemory<byte> bytes, IReadOnlyList<TableLoader> tables)
    {
        CheckSeal(bytes.Span);

        // Tables can be skipped unread, so all their ends are found first, and then the tables are read in parallel.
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
            // The data ends too early, but the tables before that point can be read.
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
            return;

        if (BinaryPrimitives.ReadUInt64LittleEndian(bytes[^12..]) != Schema.Hash)
            throw new InvalidDataException("The design data was cooked for another version of the game. ./play cooks the content anew.");

        if (BinaryPrimitives.ReadUInt32LittleEndian(bytes[^4..]) != Sum(bytes[..^SealSize]))
            throw new InvalidDataException("The design data is damaged. Cook the content again.");
    }

    private static uint Sum(ReadOnlySpan<byte> bytes)
    {
        var sum = 0u;
        for (; bytes.Length >= 8; bytes = bytes[8..])
            sum = BitOperations.Crc32C(sum, BinaryPrimitives.ReadUInt64LittleEndian(bytes));

        foreach (var last in bytes)
            sum = BitOperations.Crc32C(sum, last);

        return sum;
    }
}
