using System.Buffers;
using System.Text.Json;

namespace Realm;

/// <summary>
/// Keeps the world and its players from one run of the realm to the next. It looks at them several times a second, always between two
/// pieces of the realm's work, so a request is in the file whole or not at all.
/// </summary>
internal sealed class Keeper(RealmHost realm, string path)
{
    private static readonly TimeSpan Pace = TimeSpan.FromMilliseconds(400);

    // The first files did not say which features had given their first things.
    private static readonly string[] FirstFeatures =
    [
        nameof(CharacterFeature),
        nameof(WalletFeature),
        nameof(BuildingFeature),
        nameof(ProductionFeature),
        nameof(ArmyFeature),
        nameof(MapFeature),
    ];

    private readonly KeptFile _file = new(path, realm.Log);
    private readonly ArrayBufferWriter<byte> _buffer = new();
    private readonly List<string> _damage = [];
    private byte[] _last = [];
    private Timer? _timer;

    private sealed record World(
        long LastId,
        int Guests,
        Dictionary<long, byte[]> Accounts,
        List<KeptPlayer> People,
        Dictionary<string, JsonElement>? Parts = null
    );

    private sealed record KeptPlayer(
        long CharacterId,
        long AccountId,
        string Name,
        Dictionary<string, JsonElement> Parts,
        string[]? Created = null,
        string[]? Grown = null
    );

    /// <summary>Gives the world its kept parts and returns the kept players. A file with any damage is put aside first.</summary>
    public List<Player> Read()
    {
        if (_file.Read() is not { } bytes)
            return [];
        var players = ReadWorld(bytes);
        if (_damage.Count > 0)
            realm.Log($"Not all of the kept world can be read; it stays in {_file.PutAside()}. {string.Join(" ", _damage)}");
        return players;
    }

    // The pace is that of the real clock, whichever one the rules go by.
    public void Start() => _timer = new Timer(_ => realm.Post(Keep), null, TimeSpan.Zero, Pace);

    public void Close()
    {
        _timer?.Dispose();
        Keep();
        _file.Flush();
    }

    public void Keep()
    {
        foreach (var player in realm.Players)
        foreach (var feature in realm.Features)
            feature.Keep(player);
        _buffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(_buffer))
            WriteWorld(writer);
        if (_buffer.WrittenSpan.SequenceEqual(_last))
            return;
        _last = _buffer.WrittenSpan.ToArray();
        _file.WriteLater(_last);
    }

    private List<Player> ReadWorld(byte[] bytes)
    {
        World? world;
        try
        {
            var strict = new JsonSerializerOptions { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };
            world = JsonSerializer.Deserialize<World>(bytes, strict);
            if (world is null || world.People.Contains(null!) || world.Accounts.ContainsValue(null!))
                throw new JsonException("It holds no world.");
        }
        catch (JsonException e)
        {
            _damage.Add(e.Message);
            return [];
        }
        realm.Counters = new Counters { LastId = world.LastId, Guests = world.Guests };
        realm.Accounts.Digests = world.Accounts;
        foreach (var (name, kept) in world.Parts ?? [])
            ReadPart(realm.Parts, name, kept);
        return world.People.ConvertAll(ReadPlayer);
    }

    private Player ReadPlayer(KeptPlayer person)
    {
        var player = new Player(person.CharacterId, person.AccountId, person.Name)
        {
            Created = [.. person.Created ?? FirstFeatures],
            Grown = [.. person.Grown ?? []],
        };
        foreach (var (name, kept) in person.Parts)
            if (!ReadPart(player.Parts, name, kept) && KeptForm.FillerOf(name) is { } filler)
                player.Created.Remove(filler);
        return player;
    }

    private bool ReadPart(Parts parts, string name, JsonElement kept)
    {
        try
        {
            var type = KeptForm.Types.GetValueOrDefault(name) ?? throw new JsonException("No feature has such a part.");
            parts.Put(kept.Deserialize(type, KeptForm.Options) ?? throw new JsonException("It is empty."));
            return true;
        }
        catch (Exception e)
            when (e is JsonException or FormatException or OverflowException or ArgumentException or InvalidOperationException)
        {
            _damage.Add($"{name}: {e.Message}");
            return false;
        }
    }

    private void WriteWorld(Utf8JsonWriter writer)
    {
        writer.WriteStartObject();
        writer.WriteNumber(nameof(World.LastId), realm.Counters.LastId);
        writer.WriteNumber(nameof(World.Guests), realm.Counters.Guests);
        Write(writer, nameof(World.Accounts), realm.Accounts.Digests);
        WriteParts(writer, realm.Parts);
        writer.WriteStartArray(nameof(World.People));
        foreach (var player in realm.Players)
        {
            writer.WriteStartObject();
            writer.WriteNumber(nameof(KeptPlayer.CharacterId), player.CharacterId);
            writer.WriteNumber(nameof(KeptPlayer.AccountId), player.AccountId);
            writer.WriteString(nameof(KeptPlayer.Name), player.Name);
            Write(writer, nameof(KeptPlayer.Created), player.Created);
            Write(writer, nameof(KeptPlayer.Grown), player.Grown);
            WriteParts(writer, player.Parts);
            writer.WriteEndObject();
        }
        writer.WriteEndArray();
        writer.WriteEndObject();
    }

    private static void WriteParts(Utf8JsonWriter writer, Parts parts)
    {
        writer.WriteStartObject(nameof(World.Parts));
        foreach (var part in parts.All)
            if (KeptForm.Types.GetValueOrDefault(part.GetType().Name) == part.GetType())
                Write(writer, part.GetType().Name, part);
        writer.WriteEndObject();
    }

    private static void Write(Utf8JsonWriter writer, string name, object value)
    {
        writer.WritePropertyName(name);
        JsonSerializer.Serialize(writer, value, value.GetType(), KeptForm.Options);
    }
}
