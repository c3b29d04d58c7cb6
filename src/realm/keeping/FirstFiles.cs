using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Realm;

/// <summary>
/// Files from before there was a database, each with one whole world as JSON. They are read once and then left as they are.
/// </summary>
internal static class FirstFiles
{
    // The features whose `Create` had run for every player in the oldest files, which don't name them.
    private const string FirstFeatures =
        """["CharacterFeature","WalletFeature","BuildingFeature","ProductionFeature","ArmyFeature","MapFeature"]""";

    /// <summary>
    /// Returns the old JSON files beside a new database, whose worlds are to be copied into it. Each comes with the number of its world.
    /// </summary>
    public static IEnumerable<(int World, string Path)> Beside(string database)
    {
        var name = Path.GetFileNameWithoutExtension(database);
        var folder = Path.GetDirectoryName(Path.GetFullPath(database))!;
        if (!Directory.Exists(folder))
            yield break;
        if (File.Exists(Path.Combine(folder, $"{name}.json")))
            yield return (RealmHost.ServerId, Path.Combine(folder, $"{name}.json"));
        foreach (var path in Directory.GetFiles(folder, $"{name}-*.json"))
            if (int.TryParse(Path.GetFileNameWithoutExtension(path)[(name.Length + 1)..], CultureInfo.InvariantCulture, out var world))
                yield return (world, path);
    }

    /// <summary>Reads all parts up to the first damage. `IsWhole` is true when there is none.</summary>
    public static (Dictionary<KeptPlace, byte[]> Parts, bool IsWhole) Read(int world, string path)
    {
        var text = File.ReadAllBytes(path);
        var parts = new Dictionary<KeptPlace, byte[]>();
        try
        {
            var reader = new Utf8JsonReader(text);
            reader.Read();
            var counters = new JsonObject();
            while (NextName(ref reader) is { } name)
                switch (name)
                {
                    case "Accounts":
                        parts[new KeptPlace(world, 0, nameof(Owners))] = [.. "{\"Tokens\":"u8, .. Value(text, ref reader), .. "}"u8];
                        break;
                    case "Parts":
                        ReadParts(text, ref reader, new KeptPlace(world, 0, ""), parts);
                        break;
                    case "People":
                        ReadPeople(text, ref reader, world, parts);
                        break;
                    default:
                        counters[name] = JsonNode.Parse(Value(text, ref reader));
                        parts[new KeptPlace(world, 0, nameof(Counters))] = Encoding.UTF8.GetBytes(counters.ToJsonString());
                        break;
                }
            return (parts, parts.Count > 0);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return (parts, false);
        }
    }

    private static void ReadPeople(byte[] text, ref Utf8JsonReader reader, int world, Dictionary<KeptPlace, byte[]> parts)
    {
        for (reader.Read(); reader.Read() && reader.TokenType != JsonTokenType.EndArray; )
        {
            if (reader.TokenType != JsonTokenType.StartObject)
                throw new JsonException("This is nobody.");
            var owner = 0L;
            var identity = new JsonObject { [nameof(Identity.Created)] = JsonNode.Parse(FirstFeatures) };
            while (NextName(ref reader) is { } name)
                if (name == "CharacterId")
                    owner = long.Parse(Value(text, ref reader), CultureInfo.InvariantCulture);
                else if (name != "Parts")
                    identity[name] = JsonNode.Parse(Value(text, ref reader));
                else
                {
                    parts[new KeptPlace(world, owner, nameof(Identity))] = Encoding.UTF8.GetBytes(identity.ToJsonString());
                    ReadParts(text, ref reader, new KeptPlace(world, owner, ""), parts);
                }
        }
    }

    private static void ReadParts(byte[] text, ref Utf8JsonReader reader, KeptPlace owner, Dictionary<KeptPlace, byte[]> parts)
    {
        reader.Read();
        while (NextName(ref reader) is { } name)
            parts[owner with { Part = name }] = Value(text, ref reader).ToArray();
    }

    // Returns the name of the next property; null at the end of the object.
    private static string? NextName(ref Utf8JsonReader reader) =>
        reader.Read() && reader.TokenType == JsonTokenType.PropertyName ? reader.GetString() : null;

    private static ReadOnlySpan<byte> Value(byte[] text, ref Utf8JsonReader reader)
    {
        reader.Read();
        var start = (int)reader.TokenStartIndex;
        reader.Skip();
        return text.AsSpan(start..(int)reader.BytesConsumed);
    }
}
