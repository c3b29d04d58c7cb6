using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

internal static class RegistryWriter
{
    public static IEnumerable<string> Write(WireSet set)
    {
        yield return "static partial class MessageRegistry";
        yield return "{";
        yield return "    private static MessageInfo[] Build() =>";
        yield return "    [";
        foreach (var message in set.Messages)
        {
            var rest = new List<string>();
            if (message.Reply != null) rest.Add($"Reply = {message.Reply}.packetID");
            if (message.SessionMarks != "") rest.Add($"Marks = {message.SessionMarks}");
            if (message.Gap > 0) rest.Add($"Gap = {message.Gap}");
            yield return $"        new MessageInfo<{message.Name}>(\"{message.Name}\", {message.Id}, {message.Name}.Read){(rest.Count > 0 ? $" {{ {string.Join(", ", rest)} }}" : "")},";
        }
        yield return "    ];";
        yield return "}";
        yield return "static partial class RecordRegistry";
        yield return "{";
        yield return "    private static RecordInfo[] Build() =>";
        yield return "    [";
        foreach (var record in set.Records.Where(record => !record.IsStruct))
        {
            yield return $"        new(typeof({record.Name}), {record.Id}, {(record.Tagged ? "true" : "false")}, {record.Name}.Read, static () => new {record.Name}()),";
        }
        yield return "    ];";
        yield return "}";
    }
}
