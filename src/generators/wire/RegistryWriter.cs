using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>
/// Writes the lists of all messages and records. What is known of the messages is plain data, and the code that names their classes is
/// split into small methods, so that a program only loads the messages that it uses.
/// </summary>
internal static class RegistryWriter
{
    // How many messages each generated method handles.
    private const int GroupSize = 16;

    public static IEnumerable<string> Write(WireSet set)
    {
        var ids = set.Messages.ToDictionary(message => message.Name, message => message.Id);
        yield return "static partial class MessageRegistry";
        yield return "{";
        yield return $"    private const string Names = \"{string.Join(" ", set.Messages.Select(message => message.Name))}\";";
        yield return "    private static ReadOnlySpan<ushort> Facts =>";
        yield return "    [";
        foreach (var message in set.Messages)
        {
            var reply = message.Reply == null ? "0" : message.Reply + ".packetID";
            yield return $"        {message.Id}, {reply}, (ushort)MessagePrefix.{message.Name.Substring(0, 2)}, (ushort)({(message.SessionMarks == "" ? "0" : message.SessionMarks)}), {message.Gap},";
        }
        yield return "    ];";
        foreach (var line in Switches("MessageReading", "Reader", set, name => name + ".Read"))
            yield return line;
        foreach (var line in Switches("INetworkSerializable", "Create", set, name => $"new {name}()"))
            yield return line;
        yield return "}";

        yield return "static partial class RecordRegistry";
        yield return "{";
        yield return "    private static RecordInfo[] Build() =>";
        yield return "    [";
        foreach (var record in set.Records.Where(record => !record.IsStruct))
            yield return $"        new(typeof({record.Name}), {record.Id}, {(record.Tagged ? "true" : "false")}, {record.Name}.Read, static () => new {record.Name}()),";
        yield return "    ];";
        yield return "}";
    }

    // Writes a method that returns something for each message by the message's index. It is split into groups, so that only the group that
    // is asked for is compiled.
    private static IEnumerable<string> Switches(string type, string method, WireSet set, System.Func<string, string> value)
    {
        int groups = (set.Messages.Length + GroupSize - 1) / GroupSize;
        yield return $"    internal static {type} {method}(int place) => (place / {GroupSize}) switch {{ {string.Join(" ", Enumerable.Range(0, groups).Select(group => $"{group} => {method}{group}(place),"))} }};";
        for (int group = 0; group < groups; group++)
        {
            var cases = set
                .Messages.Skip(group * GroupSize)
                .Take(GroupSize)
                .Select((message, i) => $"{group * GroupSize + i} => {value(message.Name)},");
            yield return $"    private static {type} {method}{group}(int place) => place switch {{ {string.Join(" ", cases)} }};";
        }
    }
}
