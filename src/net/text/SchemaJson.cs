using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace NetworkMessage;

/// <summary>Reads and writes the documents of mails and battle reports, which are records as JSON.</summary>
public static class SchemaJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
        Converters = { new JsonStringEnumConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepWhatNullWouldReplace } },
    };

    public static string Write<T>(T document)
        where T : SharedRecord => JsonSerializer.Serialize(document, document.GetType(), Options);

    /// <summary>
    /// Reads a document. A field that is missing or null in the JSON keeps its value from a new record, so no text, list or record is null.
    /// </summary>
    public static bool TryRead<T>(string json, [NotNullWhen(true)] out T? document, [NotNullWhen(false)] out string? fault)
        where T : SharedRecord
    {
        (document, fault) = (null, null);
        try
        {
            document = JsonSerializer.Deserialize<T>(json, Options);
            if (document == null)
                fault = "the document is null";
        }
        catch (JsonException exception)
        {
            fault = exception.Message;
        }
        return document != null;
    }

    private static void KeepWhatNullWouldReplace(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
        {
            if (field.Set is { } set && !field.PropertyType.IsValueType)
            {
                field.Set = (record, value) =>
                {
                    if (value != null)
                        set(record, value);
                };
            }
        }
    }
}
