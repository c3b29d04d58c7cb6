/*
 * Saves players as JSON and restores them. `Pack` turns a player into a `Person`, whose parts are
 * stored under their class names, and `Write` stores a `World` of such persons; `Read` and
 * `Unpack` go the other way. Only the parts are converted with `Form`, the world around them with
 * the default options. Renaming a class in `Parts` makes its saved data unfindable.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using NetworkMessage;

namespace Realm;

/// <summary>
/// Keeps the players and all that is theirs in a file, from one run of the realm to the next. The world around them is made anew.
/// </summary>
internal sealed class Keeper(RealmHost realm, string file)
{
    /// <summary>What of a player is kept. The rest is reckoned or asked for again.</summary>
    private static readonly Type[] Parts =
    [
        typeof(Character),
        typeof(Wallet),
        typeof(City),
        typeof(TimeJobs),
        typeof(Decorations),
        typeof(Production),
        typeof(Army),
    ];

    /// <summary>
    /// Parts are filled in place: `Populate` adds saved entries to the collections that a part's
    /// constructor made, so read-only fields can be restored too. The converters write ids and
    /// pairs as texts, such as "42" for id 42, because JSON allows only texts as dictionary keys.
    /// </summary>
    private static readonly JsonSerializerOptions Form = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        PreferredObjectCreationHandling = JsonObjectCreationHandling.Populate,
        Converters =
        {
            new AsText<ObjectIdType>(static id => id.objectId.ToString(), static text => new ObjectIdType(long.Parse(text))),
            new AsText<(int, ESoldierState)>(
                static one => $"{one.Item1} {one.Item2}",
                static text =>
                    text.Split(' ') is [var id, var state]
                        ? (int.Parse(id), Enum.Parse<ESoldierState>(state))
                        : throw new JsonException(text)
            ),
        },
    };

    /// <summary>
    /// The text of the last successful `Write` in this run. It is null at first, so the first call
    /// writes even if nothing has changed since `Read`.
    /// </summary>
    private string? _last;

    public sealed record World(long LastId, int Guests, Dictionary<long, byte[]> Accounts, List<Person> People);

    /// <summary>
    /// The parts stay raw JSON here, so a world can be read before any part's class is involved;
    /// `Unpack` converts them.
    /// </summary>
    public sealed record Person(long CharacterId, long AccountId, string Name, Dictionary<string, JsonElement> Parts);

    /// <summary>What was kept, if anything was. A file that can't be read is put aside.</summary>
    public World? Read()
    {
        if (!File.Exists(file))
            return null;
        try
        {
            return JsonSerializer.Deserialize<World>(File.ReadAllText(file));
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            realm.Log($"The kept players can't be read, and stay in {file}.old: {e.Message}");
            // Without this move, the next `Write` would replace the unreadable file. An earlier
            // `.old` file is overwritten.
            File.Move(file, file + ".old", overwrite: true);
            return null;
        }
    }

    public void Write(World world)
    {
        var text = JsonSerializer.Serialize(world);
        if (text == _last)
            return;
        // The full path is needed for a bare file name, whose directory part would be an empty
        // text that `CreateDirectory` rejects.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        // A realm that dies meanwhile leaves the last good file.
        File.WriteAllText(file + ".new", text);
        File.Move(file + ".new", file, overwrite: true);
        // Set only after the move, so that a write that failed is tried again even when the text
        // is the same.
        _last = text;
    }

    /// <summary>
    /// Parts that the player lacks are left out. The others are converted at once, so later changes
    /// to the player don't reach the result.
    /// </summary>
    public static Person Pack(Player player) =>
        new(
            player.CharacterId,
            player.AccountId,
            player.Name,
            Parts
                .Where(part => player.Find(part) is not null)
                .ToDictionary(static part => part.Name, part => JsonSerializer.SerializeToElement(player.Find(part), part, Form))
        );

    public static Player Unpack(Person person)
    {
        var player = new Player(person.CharacterId, person.AccountId, person.Name);
        // A part missing from the save, such as one added to `Parts` later, is skipped, and the
        // player stays as the constructor made it in that respect.
        foreach (var part in Parts)
            if (person.Parts.TryGetValue(part.Name, out var kept))
                player.Put(kept.Deserialize(part, Form)!);
        return player;
    }

    private sealed class AsText<T>(Func<T, string> write, Func<string, T> read) : JsonConverter<T>
        where T : struct
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => read(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(write(value));

        /// <summary>
        /// This and `WriteAsPropertyName` serve values used as dictionary keys, which `Read` and
        /// `Write` don't handle.
        /// </summary>
        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            read(reader.GetString()!);

        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName(write(value));
    }
}
