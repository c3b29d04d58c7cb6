/*
 * Turns the text of attributes and elements into typed values by the invariant culture, so that a
 * file reads the same in each language of the system. `Read` picks the way by type: enums, vectors
 * and rotations have their own readers, common primitives are parsed directly, and other types go
 * through a static `Parse` method found by reflection. Text that doesn't fit ends in a
 * `FormatException`, whose message callers can show as it is. `IsText` tells callers beforehand
 * whether a type belongs here at all. The parsers found are shared by all threads in a concurrent
 * dictionary.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>Reads values that content files give as text.</summary>
internal static class TextValues
{
    /// <summary>
    /// A type without a usable parser is kept too, as null, so that reflection searches it once and
    /// not at each value.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, MethodInfo?> Parsers = [];

    /// <summary>Returns the value that the text stands for. Throws a `FormatException` that says what is wrong.</summary>
    public static object Read(Type type, string text)
    {
        // Strings leave before the trimming below, so their outer spaces are kept.
        if (type == typeof(string))
            return text;
        // `int?` is read as `int`. Empty text is therefore a fault for it and doesn't mean null.
        type = Nullable.GetUnderlyingType(type) ?? type;
        text = text.Trim();
        // Must come before the switch on type codes: an enum has the code of its underlying
        // integer, so its names would be parsed as numbers.
        if (type.IsEnum)
            return Named(type, text);
        if (type == typeof(Vector2))
            return new Vector2(Numbers(text, 2));
        if (type == typeof(Vector3))
            return new Vector3(Numbers(text, 3));
        if (type == typeof(Vector4))
            return new Vector4(Numbers(text, 4));
        if (type == typeof(Quaternion))
            return Geometry.Rotation(Angles(text));

        // This style also lets whole numbers be written as "2.0" or "1e3", which gives 1000. "2.5"
        // fails for an `int`, as does "300" for a `byte`.
        var (style, culture) = (NumberStyles.Float, CultureInfo.InvariantCulture);
        object? value = Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => text switch
            {
                "true" => true,
                "false" => false,
                _ => null,
            },
            TypeCode.Single => float.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Double => double.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Int32 => int.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Int64 => long.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Byte => byte.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.SByte => sbyte.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Int16 => short.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.UInt16 => ushort.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.UInt32 => uint.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.UInt64 => ulong.TryParse(text, style, culture, out var number) ? number : null,
            TypeCode.Char => text.Length == 1 ? text[0] : null,
            _ => Parse(type, text),
        };
        // Null is the common sign of failure from all branches of the switch, including a type
        // that has no parser.
        return value ?? throw new FormatException($"'{text}' is no {Name(type)}");
    }

    /// <summary>Whether values of the type can be given as text.</summary>
    public static bool IsText(Type type)
    {
        // Unwraps as `Read` does, so both give the same answer for `T` and `T?`.
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string)
            || type.IsPrimitive
            || type.IsEnum
            || type.Namespace == "System.Numerics"
            || ParserOf(type) is not null;
    }

    /// <summary>Reads exactly `count` numbers; a single one stands for all of them.</summary>
    public static float[] Numbers(string text, int count)
    {
        // "2" with a count of 3 gives 2, 2, 2. Empty text also comes this way and fails, since it
        // holds no number.
        if (!text.Trim().Contains(' '))
            return [.. Enumerable.Repeat(Numbers(text, 1, 1)[0], count)];
        return Numbers(text, count, count);
    }

    /// <summary>Reads either `count` or `orCount` numbers.</summary>
    public static float[] Numbers(string text, int count, int orCount)
    {
        // Repeated spaces count as one, so "1  2" has two parts.
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        // A wrong count skips the loop, and the first bad number ends it; both lead to the same
        // message, such as "'1 2 3' should be 2 or 4 numbers".
        var isGood = parts.Length == count || parts.Length == orCount;
        for (var i = 0; i < numbers.Length && isGood; i++)
            isGood = float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]);
        return isGood
            ? numbers
            : throw new FormatException(
                $"'{text.Trim()}' should be {(count == 1 ? "a number" : $"{count}{(orCount == count ? "" : $" or {orCount}")} numbers")}"
            );
    }

    /// <summary>Reads the degrees about x, y and z; a single number is for z.</summary>
    public static Vector3 Angles(string text) =>
        text.Trim().Contains(' ') ? new Vector3(Numbers(text, 3)) : new Vector3(0, 0, Numbers(text, 1)[0]);

    /// <summary>
    /// Writes a generic type as in C#: `Dictionary&lt;String, Int32&gt;` instead of the runtime's
    /// name with a backtick and a count.
    /// </summary>
    public static string Name(Type type) =>
        type.IsGenericType
            ? $"{type.Name[..type.Name.IndexOf('`')]}<{string.Join(", ", type.GetGenericArguments().Select(Name))}>"
            : type.Name;

    /// <summary>
    /// Reads one name or several joined by `|`. Each must be defined exactly, in the same case, so
    /// plain numbers and empty text are refused, although `Enum.Parse` would take a number.
    /// </summary>
    private static object Named(Type type, string text)
    {
        var names = text.Split('|', StringSplitOptions.TrimEntries);
        foreach (var name in names)
            if (!Enum.IsDefined(type, name))
                throw new FormatException($"'{name}' is no {type.Name}: it can be {Choices(type)}");
        // `Enum.Parse` expects commas between names and combines their values bit by bit.
        return Enum.Parse(type, string.Join(",", names));
    }

    /// <summary>
    /// Cuts the list after twelve names, to keep the message readable for large enums.
    /// </summary>
    private static string Choices(Type type)
    {
        var names = Enum.GetNames(type);
        return string.Join(", ", names.Take(12)) + (names.Length > 12 ? " ..." : "");
    }

    /// <summary>
    /// Reflection wraps what the parser throws. The exceptions that stand for bad text are turned
    /// into a `FormatException`, which callers catch; others pass through still wrapped.
    /// </summary>
    private static object? Parse(Type type, string text)
    {
        if (ParserOf(type) is not { } parser)
            return null;
        try
        {
            return parser.Invoke(null, parser.GetParameters().Length == 1 ? [text] : [text, CultureInfo.InvariantCulture]);
        }
        catch (TargetInvocationException e) when (e.InnerException is FormatException or OverflowException or ArgumentException)
        {
            throw new FormatException(e.InnerException!.Message);
        }
    }

    // Prefers the `Parse` that takes a culture. Otherwise, times and numbers would be read by the rules of the current language.
    private static MethodInfo? ParserOf(Type type) => Parsers.GetOrAdd(type, FindParser);

    /// <summary>
    /// The method must return exactly the type itself, since its result is handed on as a value of
    /// that type.
    /// </summary>
    private static MethodInfo? FindParser(Type type)
    {
        const BindingFlags open = BindingFlags.Public | BindingFlags.Static;
        var parser =
            type.GetMethod("Parse", open, [typeof(string), typeof(IFormatProvider)]) ?? type.GetMethod("Parse", open, [typeof(string)]);
        return parser?.ReturnType == type ? parser : null;
    }
}
