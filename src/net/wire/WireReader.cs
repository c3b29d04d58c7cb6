using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace NetworkMessage;

/// <summary>
/// Reads little-endian values from a received body. It never throws: the first thing that does not fit is kept in
/// Fault, everything after it reads as zero, and whoever decodes drops the message as a whole.
/// </summary>
public ref struct WireReader
{
    // A generated reader takes runs of fixed-width fields at once; none is longer than this.
    internal const int LongestRun = 256;

    // Items without bytes cost nothing to announce, so all lists of one body share this many.
    private const int MostEmptyItems = 65536;

    private static readonly byte[] Zeros = new byte[LongestRun];

    private ref byte _next;
    private int _left;
    private int _emptyItems;

    public WireReader(ReadOnlySpan<byte> body)
    {
        _next = ref MemoryMarshal.GetReference(body);
        _left = body.Length;
    }

    /// <summary>Why the body was refused, or null while all is well.</summary>
    public string? Fault { get; private set; }

    public readonly int Left => _left;

    /// <summary>The next bytes, to be read at fixed places through WireBytes.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Take(int size)
    {
        if (size > _left)
            return ref Short();
        ref byte at = ref _next;
        _next = ref Unsafe.Add(ref at, size);
        _left -= size;
        return ref at;
    }

    public void Fail(string fault)
    {
        Fault ??= fault;
        _left = 0;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private ref byte Short()
    {
        Fail("it ends inside a value");
        return ref MemoryMarshal.GetArrayDataReference(Zeros);
    }

    private ReadOnlySpan<byte> TakeSpan(long size)
    {
        if (size > _left)
        {
            Fail($"it announces {size} bytes and holds {_left}");
            return default;
        }
        return MemoryMarshal.CreateReadOnlySpan(ref Take((int)size), (int)size);
    }

    /// <summary>
    /// The number of items that follow, each at least this wide. A count that the rest of the body cannot hold is a fault.
    /// </summary>
    public int Count(int width)
    {
        int count = Take(4).Int32(0);
        if (count <= 0)
            return 0;
        if (width == 0)
            _emptyItems += Math.Min(count, MostEmptyItems + 1);
        var fits = width == 0 ? _emptyItems <= MostEmptyItems : (long)count * width <= _left;
        if (fits)
            return count;
        Fail($"it announces {count} items in {_left} bytes");
        return 0;
    }

    /// <summary>Single bytes when the count is positive, UTF-16 when it is negative; the closing zero counts in both.</summary>
    public string Text()
    {
        int count = Take(4).Int32(0);
        if (count == 0)
            return "";
        if (count > 0)
            return TakeSpan(count) is { IsEmpty: false } single ? Encoding.ASCII.GetString(single[..^1]) : "";
        return TakeSpan(-2L * count) is { IsEmpty: false } units ? new string(MemoryMarshal.Cast<byte, char>(units[..^2])) : "";
    }

    public byte[] Bytes() => BytesSpan().ToArray();

    internal ReadOnlySpan<byte> BytesSpan()
    {
        int count = Take(4).Int32(0);
        if (count < 0)
            Fail($"it announces {count} bytes");
        return Fault == null ? TakeSpan(count) : default;
    }

    /// <summary>Numbers, ids and positions: items whose bytes are the same in memory as on the wire.</summary>
    public List<T> Values<T>()
        where T : unmanaged
    {
        int count = Count(Unsafe.SizeOf<T>());
        var list = new List<T>(count);
        CollectionsMarshal.SetCount(list, count);
        TakeSpan((long)count * Unsafe.SizeOf<T>()).CopyTo(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
        return list;
    }

    public long[] Array()
    {
        int count = Take(4).Int32(0);
        if (count < 0)
            Fail($"it announces {count} items");
        return Fault == null ? MemoryMarshal.Cast<byte, long>(TakeSpan(8L * count)).ToArray() : [];
    }

    public List<string> Texts()
    {
        int count = Count(4);
        var list = new List<string>(count);
        for (var i = 0; i < count; i++)
            list.Add(Text());
        return list;
    }

    public List<DateTime> Dates()
    {
        int count = Count(8);
        var list = new List<DateTime>(count);
        for (var i = 0; i < count; i++)
            list.Add(Date(Take(8).Int64(0)));
        return list;
    }

    /// <summary>A date after `LatestDate` is read as that: whoever adds a duration to it still gets a date.</summary>
    public DateTime Date(long binary)
    {
        var date = AnyDate(binary);
        return date > LatestDate ? LatestDate : date;
    }

    public static DateTime LatestDate => new(TimeSpan.TicksPerDay * 3_000_000, DateTimeKind.Utc);

    /// <summary>The top two bits are the kind. A local time travels as its UTC instant and comes back in the reader's zone.</summary>
    private DateTime AnyDate(long binary)
    {
        const long ticks = 0x3FFFFFFFFFFFFFFF;
        if (binary >= 0 && (binary & ticks) <= DateTime.MaxValue.Ticks)
            return DateTime.FromBinary(binary);
        try
        {
            return DateTime.FromBinary(binary);
        }
        catch (ArgumentException)
        {
            Fail("it holds a date that does not exist");
            return default;
        }
    }

    internal void UnknownTag(ushort tag, string expected) => Fail($"it holds a record of type {tag} in place of {expected}");
}
