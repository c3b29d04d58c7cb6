using System.Text.Json;
using System.Text.Json.Nodes;
using DataCenter;

namespace Verdanth;

/// <summary>Reads the JSON texts of mails. Bad texts are logged and cause no exception.</summary>
public static class MailJson
{
    /// <summary>Returns null when the text is empty or no valid `T`. Null entries are removed from all lists.</summary>
    public static T? Read<T>(string json)
        where T : SharedRecord
    {
        if (json.Length == 0)
            return null;
        if (SchemaJson.TryRead<T>(WithoutNullEntries(json), out var record, out var fault))
            return record;
        Log.Warning($"A mail's {typeof(T).Name} cannot be read: {fault}");
        return null;
    }

    private static string WithoutNullEntries(string json)
    {
        if (!json.Contains("null", StringComparison.Ordinal))
            return json;
        try
        {
            var root = JsonNode.Parse(json);
            DropNullEntries(root);
            return root?.ToJsonString() ?? json;
        }
        // Returns the bad text unchanged: `Read` then fails to read it, and logs why.
        catch (Exception e) when (e is JsonException or ArgumentException or InvalidOperationException)
        {
            return json;
        }
    }

    private static void DropNullEntries(JsonNode? node)
    {
        if (node is JsonArray list)
        {
            list.RemoveAll(static entry => entry is null);
            foreach (var entry in list)
                DropNullEntries(entry);
        }
        else if (node is JsonObject record)
            foreach (var (_, member) in record)
                DropNullEntries(member);
    }
}
