/*
 * Copies typed values between memory and a run of bytes, at an offset that the caller gives. The
 * caller takes a run once and then reads or puts several fields in it, so that one length check
 * serves them all. Values wider than a byte go through `Get` and `Set`, which convert no byte
 * order: the little-endian format relies on a little-endian machine.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace NetworkMessage;

/// <summary>
/// Reads and writes values at fixed offsets in the bytes that `WireReader.Take` or `WireWriter.Take` returned. Both methods have checked
/// the length, so nothing is checked here. Only generated code and the classes in `wire` and `framing` may use it.
/// </summary>
internal static class WireBytes
{
    /// <summary>
    /// `at` counts bytes, not items, and needs no alignment: an `int` may stand at offset 1, right
    /// after a single byte.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static T Get<T>(ref byte run, int at) => Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref run, at));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Set<T>(ref byte run, int at, T value) => Unsafe.WriteUnaligned(ref Unsafe.Add(ref run, at), value);

    /// <summary>
    /// Any byte except 0 reads as true, while `Put` writes only 1 or 0.
    /// </summary>
    public static bool Bool(this ref byte run, int at) => Unsafe.Add(ref run, at) != 0;

    public static byte Byte(this ref byte run, int at) => Unsafe.Add(ref run, at);

    public static short Int16(this ref byte run, int at) => Get<short>(ref run, at);

    public static ushort UInt16(this ref byte run, int at) => Get<ushort>(ref run, at);

    public static int Int32(this ref byte run, int at) => Get<int>(ref run, at);

    public static long Int64(this ref byte run, int at) => Get<long>(ref run, at);

    public static float Single(this ref byte run, int at) => Get<float>(ref run, at);

    public static double Double(this ref byte run, int at) => Get<double>(ref run, at);

    public static Vector2 Vector(this ref byte run, int at) => Get<Vector2>(ref run, at);

    /// <summary>
    /// The value's declared type selects the overload and so the width: an `int` fills 4 bytes, a
    /// `ushort` 2. Changing a field's type therefore moves what follows it.
    /// </summary>
    public static void Put(this ref byte run, int at, bool value) => Unsafe.Add(ref run, at) = value ? (byte)1 : (byte)0;

    public static void Put(this ref byte run, int at, byte value) => Unsafe.Add(ref run, at) = value;

    public static void Put(this ref byte run, int at, short value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, ushort value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, int value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, long value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, float value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, double value) => Set(ref run, at, value);

    public static void Put(this ref byte run, int at, Vector2 value) => Set(ref run, at, value);

    /// <summary>
    /// Fills 8 bytes, which hold the ticks and the date's kind. They are read back with `Int64` and
    /// then `WireReader.Date`.
    /// </summary>
    public static void Put(this ref byte run, int at, DateTime value) => Set(ref run, at, value.ToBinary());
}
