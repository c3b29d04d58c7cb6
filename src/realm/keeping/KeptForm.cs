/*
 * Turns saved parts into JSON and back, and ties each to its class by the bare class name.
 * `Salvage` looks that name up in `Types` and reads with the same `Options` that `Write` uses, so
 * a renamed class no longer matches what is already saved. Static fields are set from top to
 * bottom, so `Types` has to stay above `Filled`, which is built from it.
 */
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Realm;

/// <summary>Which parts are saved, and in which form.</summary>
internal static class KeptForm
{
    /// <summary>The classes marked `[Kept]`, by their names.</summary>
    public static readonly Dictionary<string, Type> Types = typeof(KeptForm)
        .Assembly.GetTypes()
        .Where(type => type.IsDefined(typeof(KeptAttribute)))
        .ToDictionary(type => type.Name);

    /// <summary>
    /// `Populate` fills the collection that a new object already holds, as read-only fields such as
    /// `Explored.Chunks` need. NaN and infinities are written as text instead of failing.
    /// </summary>
    public static readonly JsonSerializerOptions Options = new()
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters =
        {
            new AsText<ObjectIdType>(
                static id => id.objectId.ToString(CultureInfo.InvariantCulture),
                static text => new ObjectIdType(long.Parse(text, CultureInfo.InvariantCulture))
            ),
            new AsText<(int, ESoldierState)>(
                static one => $"{one.Item1} {one.Item2}",
                static text =>
                    text.Split(' ') is [var id, var state]
                        ? (int.Parse(id, CultureInfo.InvariantCulture), Enum.Parse<ESoldierState>(state))
                        : throw new JsonException(text)
            ),
        },
    };

    /// <summary>
    /// A lookup accepts the null key of classes without `FilledBy`, and gives an empty sequence for
    /// a feature that fills nothing.
    /// </summary>
    private static readonly ILookup<string?, string> Filled = Types.Values.ToLookup(
        static type => type.GetCustomAttribute<KeptAttribute>()!.FilledBy?.Name,
        static type => type.Name
    );

    /// <summary>The parts of a player that the `Create` of this feature fills.</summary>
    public static IEnumerable<string> FilledBy(string feature) => Filled[feature];

    /// <summary>
    /// Comparing the type as well as the name refuses an unmarked class that shares its name with a
    /// kept one.
    /// </summary>
    public static bool IsKept(object part) => Types.GetValueOrDefault(part.GetType().Name) == part.GetType();

    public static byte[] Write(object part) => JsonSerializer.SerializeToUtf8Bytes(part, part.GetType(), Options);

    /// <summary>
    /// Gives a struct one text form for values and dictionary keys, since JSON names must be
    /// strings. The pair of 7 and a state becomes "7 ", then the state's name.
    /// </summary>
    private sealed class AsText<T>(Func<T, string> write, Func<string, T> read) : JsonConverter<T>
        where T : struct
    {
        /// <summary>
        /// Text that can't be parsed throws, and `Salvage` then counts the whole part as damaged.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => read(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(write(value));

        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            read(reader.GetString()!);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName(write(value));
    }
}
