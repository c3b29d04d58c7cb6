using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Realm;

/// <summary>The files from before there was a database: the whole of one world in one JSON text. They are read once and stay.</summary>
internal static class FirstFiles
{
    // The oldest did not say which features had given their first things.
    private const string FirstFeatures =
        """["CharacterFeature","WalletFeature","BuildingFeature","ProductionFeature","ArmyFeature","MapFeature"]""";

    /// <summary>Those that a database of this name takes over: of the first world, and the others with their numbers.</summary>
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

    /// <summary>All parts up to the first damage, and whether there is none.</summary>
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

    // Null at the end of the object.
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
