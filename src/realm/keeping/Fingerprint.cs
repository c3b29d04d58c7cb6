/*
 * Reduces a saved part, with all it holds, to one 64-bit number, which `Keeper` compares with the
 * number from the last write to find changed parts. `Of` picks a function by the part's runtime
 * type; it starts a sum at 0 and hands it to `Fingerprint<T>.Add`. `Make` builds that adder once
 * for each type, and adders of compound types call those of their members or elements. Each adder
 * takes the sum so far and returns the next, so order counts.
 */
using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json.Serialization.Metadata;

namespace Realm;

/// <summary>
/// Makes numbers that change with anything that a saved part of a world or player holds. They show which parts to write, about ten times
/// faster than a comparison of their texts.
/// </summary>
internal static class Fingerprint
{
    private const MethodImplOptions Fast = MethodImplOptions.AggressiveOptimization;

    /// <summary>
    /// The last `()` runs `OfWhole`, which only returns the function for a type. For a part whose
    /// class isn't in `KeptForm.Types`, `Of` throws.
    /// </summary>
    private static readonly Dictionary<Type, Func<object, ulong>> Whole = KeptForm.Types.Values.ToDictionary(
        static type => type,
        static type => Call<Func<Func<object, ulong>>>(nameof(OfWhole), type)()
    );

    public static ulong Of(object part) => Whole[part.GetType()](part);

    private static Func<object, ulong> OfWhole<T>() => static part => Fingerprint<T>.Add(0, (T)part);

    /// <summary>Returns a function that adds a value of this type to a fingerprint. It covers all that is written to the file.</summary>
    internal static Func<ulong, T, ulong> Make<T>()
    {
        var type = typeof(T);
        // Values without references, such as numbers, enums and dates, are added as raw memory.
        if (!RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            return AddValue;
        if (type == typeof(string))
            return (Func<ulong, T, ulong>)(object)(Func<ulong, string?, ulong>)AddText;
        if (type.IsArray)
            return Call<Func<ulong, T, ulong>>(nameof(AddArray), type.GetElementType()!);
        var form = KeptForm.Options.GetTypeInfo(type);
        return form.Kind switch
        {
            JsonTypeInfoKind.Dictionary => Call<Func<ulong, T, ulong>>(nameof(AddMap), type.GetGenericArguments()),
            JsonTypeInfoKind.Enumerable => Call<Func<ulong, T, ulong>>(nameof(AddAll), type, form.ElementType!),
            JsonTypeInfoKind.Object => MakeOfMembers<T>(form),
            _ => throw new NotSupportedException($"{type} cannot be kept."),
        };
    }

    private static Func<ulong, T, ulong> MakeOfMembers<T>(JsonTypeInfo form)
    {
        var value = Expression.Parameter(typeof(T));
        var start = Expression.Parameter(typeof(ulong));
        Expression sum = start;
        foreach (
            var member in form.Properties.Where(static one => one.Get is not null).Select(static one => (MemberInfo)one.AttributeProvider!)
        )
        {
            var held = Expression.MakeMemberAccess(value, member);
            // The member's adder is read from its field at each call, not while this function is
            // built. So a type that holds itself, say through a list, works although its own `Add`
            // is still unset now.
            sum = Expression.Invoke(Expression.Field(null, typeof(Fingerprint<>).MakeGenericType(held.Type), "Add"), sum, held);
        }
        // Null flips all bits of the sum, and the members, which would throw, aren't read.
        if (!typeof(T).IsValueType)
            sum = Expression.Condition(Expression.ReferenceEqual(value, Expression.Constant(null)), Expression.Not(start), sum);
        return Expression.Lambda<Func<ulong, T, ulong>>(sum, start, value).Compile();
    }

    /// <summary>
    /// Finds the method by name alone, so it must stay non-public and have no overload, or this
    /// fails at run time.
    /// </summary>
    private static T Call<T>(string method, params Type[] types)
        where T : Delegate =>
        typeof(Fingerprint).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(types).CreateDelegate<T>();

    private static ulong Add(ulong sum, ulong word) => (BitOperations.RotateLeft(sum, 5) ^ word) * 0x9E3779B97F4A7C15;

    [MethodImpl(Fast)]
    private static ulong AddBytes(ulong sum, ReadOnlySpan<byte> bytes)
    {
        // Eleven bytes add the length 11, one word of eight bytes, then three words of one byte
        // each.
        sum = Add(sum, (ulong)bytes.Length);
        for (; bytes.Length >= sizeof(ulong); bytes = bytes[sizeof(ulong)..])
            sum = Add(sum, MemoryMarshal.Read<ulong>(bytes));
        foreach (var one in bytes)
            sum = Add(sum, one);
        return sum;
    }

    [MethodImpl(Fast)]
    private static ulong AddValue<T>(ulong sum, T value) =>
        Unsafe.SizeOf<T>() switch
        {
            sizeof(ulong) => Add(sum, Unsafe.BitCast<T, ulong>(value)),
            sizeof(uint) => Add(sum, Unsafe.BitCast<T, uint>(value)),
            var size => AddBytes(sum, MemoryMarshal.CreateReadOnlySpan(ref Unsafe.As<T, byte>(ref value), size)),
        };

    private static ulong AddText(ulong sum, string? text) => text is null ? ~sum : AddBytes(sum, MemoryMarshal.AsBytes(text.AsSpan()));

    [MethodImpl(Fast)]
    private static ulong AddArray<T>(ulong sum, T[]? all)
    {
        if (all is null)
            return ~sum;
        if (all is byte[] bytes)
            return AddBytes(sum, bytes);
        foreach (var one in all)
            sum = Fingerprint<T>.Add(sum, one);
        // Zeros can leave the sum as it was: from 0, both [0] and [0, 0] give 0. The count, 1 or
        // 2, tells them apart.
        return Add(sum, (ulong)all.Length);
    }

    [MethodImpl(Fast)]
    private static ulong AddAll<TAll, T>(ulong sum, TAll? all)
        where TAll : IReadOnlyCollection<T>
    {
        if (all is null)
            return ~sum;
        // Other collections, such as sets, are added in the order they enumerate, so the same
        // items in another order can cause an extra write.
        if (all is List<T> list)
            foreach (var one in CollectionsMarshal.AsSpan(list))
                sum = Fingerprint<T>.Add(sum, one);
        else
            foreach (var one in all)
                sum = Fingerprint<T>.Add(sum, one);
        return Add(sum, (ulong)all.Count);
    }

    [MethodImpl(Fast)]
    private static ulong AddMap<TKey, T>(ulong sum, Dictionary<TKey, T>? map)
        where TKey : notnull
    {
        if (map is null)
            return ~sum;
        foreach (var (key, value) in map)
            sum = Fingerprint<T>.Add(Fingerprint<TKey>.Add(sum, key), value);
        return Add(sum, (ulong)map.Count);
    }
}

/// <summary>Adds a value of one type to a fingerprint.</summary>
internal static class Fingerprint<T>
{
    /// <summary>
    /// If `Make` rejects a type, the first read of this field throws a TypeInitializationException.
    /// </summary>
    public static readonly Func<ulong, T, ulong> Add = Fingerprint.Make<T>();
}
