using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using NetworkMessage;

namespace Realm;

/// <summary>Which parts are kept, and how they stand in the file.</summary>
internal static class KeptForm
{
    /// <summary>The classes marked `[Kept]`, by their names.</summary>
    public static readonly Dictionary<string, Type> Types = typeof(KeptForm)
        .Assembly.GetTypes()
        .Where(type => type.IsDefined(typeof(KeptAttribute)))
        .ToDictionary(type => type.Name);

    public static readonly JsonSerializerOptions Options = new()
    {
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

    /// <summary>The name of the feature that gives a part its first things; null when none does.</summary>
    public static string? FillerOf(string part) => Types.GetValueOrDefault(part)?.GetCustomAttribute<KeptAttribute>()?.FilledBy?.Name;

    private sealed class AsText<T>(Func<T, string> write, Func<string, T> read) : JsonConverter<T>
        where T : struct
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => read(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(write(value));

        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            read(reader.GetString()!);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName(write(value));
    }
}
