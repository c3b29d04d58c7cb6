/*
 * Walks a message's public fields by reflection and creates an object for each null one whose
 * class has a public parameterless constructor; null strings and arrays stay null.
 */
using System.Collections.Concurrent;
using System.Reflection;
using OBase.Network;

namespace Realm;

/// <summary>Puts new records into the empty fields of a message, since a null can't be sent.</summary>
internal static class EmptyRecords
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> Fields = new();

    public static T Fill<T>(T message)
        where T : INetworkSerializable
    {
        Fill((object)message, 0);
        return message;
    }

    private static void Fill(object record, int depth)
    {
        // Keeps a type that contains itself from recursing forever. The message has depth 0, so
        // records at depth 5 are created but their own fields stay as they are.
        if (depth > 4)
            return;
        foreach (var field in Fields.GetOrAdd(record.GetType(), RecordFields))
        {
            if (field.GetValue(record) is not { } value)
                field.SetValue(record, value = Activator.CreateInstance(field.FieldType)!);
            // Other classes, such as collections, are created but not searched.
            if (field.FieldType.Namespace == nameof(NetworkMessage))
                Fill(value, depth + 1);
        }
    }

    private static FieldInfo[] RecordFields(Type type) =>
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Where(field =>
                    field.FieldType is { IsClass: true, IsArray: false }
                    && field.FieldType != typeof(string)
                    && field.FieldType.GetConstructor(Type.EmptyTypes) != null
                ),
        ];
}
