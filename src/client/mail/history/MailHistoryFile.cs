/*
 * Stores a character's mail history as one class record of named members and restores it. `Write`
 * puts a type mark, the number of entries and one JSON text per entry into the record. `Read`
 * checks the record, and `EntriesOf` then takes `ReadJson` or, for a record without the mark,
 * `ReadLegacy`, which gathers each entry from several members. A missing or unreadable file gives
 * an empty list, not null.
 */
using System.Text.Json;
using DataCenter;
using Entry = Verdanth.MailHistory.VersionedMailUserInfo;

namespace Verdanth;

/// <summary>Reads and writes the file with a character's `MailHistory`.</summary>
public static class MailHistoryFile
{
    private const string MailDirectoryName = "Mails";
    private const string MailHistoryFolderName = "mailHistory";
    private const string LocalStorageFileName = "_mailData.bin";
    private const string ClassName = "Mail.MailHistory";
    private const string DataTypeJson = "Json";

    /// <summary>
    /// System.Text.Json skips public fields by default. Reading and writing share these options so
    /// that both see the same members.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    /// <summary>
    /// For character 42 this gives Mails/42/mailHistory/_mailData.bin below the persistent data
    /// folder, so each character has a separate file.
    /// </summary>
    public static string PathOf(long characterId) =>
        Path.Combine(ORVEKApplication.persistentDataPath, MailDirectoryName, $"{characterId}", MailHistoryFolderName, LocalStorageFileName);

    /// <summary>Returns an empty list when there is no file. A damaged file is renamed; an entry that cannot be read is left out.</summary>
    public static List<Entry> Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return [];
            if (ClassRecord.Read(File.ReadAllBytes(path), ClassName) is { } members)
                return EntriesOf(members);
            Log.Warning("The mail history is damaged and has been put aside");
            // Moving the file keeps its bytes, while the next `Read` finds no file and starts
            // empty. An earlier damaged copy is overwritten.
            File.Move(path, path + ".damaged", overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The mail history cannot be read: {e.Message}");
        }
        return [];
    }

    /// <summary>Replaces the old file only once the new one is complete.</summary>
    public static void Write(string path, IReadOnlyList<Entry> entries)
    {
        List<(string, object)> members = [("dataType", DataTypeJson), ("itemCount", entries.Count)];
        for (var i = 0; i < entries.Count; i++)
            members.Add(($"userInfo_{i}", JsonSerializer.Serialize(entries[i], Json)));
        Files.Save(path, ClassRecord.Write(ClassName, members), toDisk: false);
    }

    private static List<Entry> EntriesOf(Dictionary<string, object?> members)
    {
        var isLegacy = !members.TryGetValue("dataType", out var dataType);
        if (!isLegacy && dataType is not DataTypeJson || members.GetValueOrDefault("itemCount") is not int count)
            return [];
        // The clamp keeps a wrong count from making `Range` throw or run for long: -1 gives no
        // rounds, and 1000 in a record of 5 members gives 5. `OfType` then drops the nulls of
        // unreadable entries.
        return
        [
            .. Enumerable
                .Range(0, Math.Clamp(count, 0, members.Count))
                .Select(i => isLegacy ? ReadLegacy(members, $"userInfo_{i}") : ReadJson(members.GetValueOrDefault($"userInfo_{i}")))
                .OfType<Entry>(),
        ];
    }

    internal static Entry? ReadJson(object? member)
    {
        try
        {
            // The pattern also rejects JSON that parses but has no user or no name.
            return member is string text && JsonSerializer.Deserialize<Entry>(text, Json) is { MailUserInfo.name: not null } entry
                ? entry
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static Entry? ReadLegacy(Dictionary<string, object?> members, string prefix)
    {
        if (
            members.GetValueOrDefault($"{prefix}_name") is not string name
            || members.GetValueOrDefault($"{prefix}_characterId") is not long characterId
            || members.GetValueOrDefault($"{prefix}_socialId") is not int socialId
            || !members.TryGetValue($"{prefix}_allianceInitial", out var initial)
        )
            return null;
        // Legacy entries get mail id 0, so `AddMailUserInfo` lets a letter with any positive id
        // replace them.
        return new Entry(
            0,
            new MailUserInfo
            {
                name = name,
                characterId = characterId,
                socialId = socialId,
                allianceInitial = initial as string ?? "",
            }
        );
    }
}
