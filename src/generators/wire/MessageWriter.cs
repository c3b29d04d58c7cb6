/*
 * Yields the source lines of one message class, in order: header, id, constructors, reading,
 * writing, length and log text. The statements come from CodecWriter and TextWriter, and this
 * class wraps them in members. The result interface is added only for a field named result of type
 * EResultCS, and its property then forwards to that field.
 */
using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>Writes the generated part of a message's class.</summary>
internal sealed class MessageWriter(WireSet set, WireModel message)
{
    private readonly CodecWriter _codec = new(set, message);

    public IEnumerable<string> Write()
    {
        var name = message.Name;
        bool hasResult = message.Fields.Any(field => field.Name == "result" && field.Type.Name == "EResultCS");
        bool blank = _codec.Defaults().Any();
        yield return $"sealed partial class {name} : INetworkSerializable{(hasResult ? ", IHasResult" : "")}";
        yield return "{";
        yield return $"    public const ushort packetID = {message.Id};";
        if (blank)
        {
            // A reader replaces the defaults anyway, so it calls the second constructor, which
            // skips them. The Blank parameter only tells the two overloads apart.
            yield return $"    public {name}() {{ {Join(_codec.Defaults())} }}";
            yield return $"    private {name}(Blank blank) {{ }}";
        }
        // Read does not take the id, although Write puts it in the first two bytes. The caller
        // must have consumed it already.
        yield return $"    public static {name} Read(ref WireReader r) {{ var o = new {name}({(blank ? "default(Blank)" : "")}); {Join(_codec.Read())} return o; }}";
        yield return $"    public void Write(ref WireWriter w) {{ {Join(_codec.Write())} }}";
        yield return $"    public int GetRealLength() {_codec.Length()}";
        yield return "    public ushort GetTypeNum() => packetID;";
        foreach (var line in new TextWriter(set, message).Write())
            yield return "    " + line;
        if (hasResult)
            yield return "    EResultCS IHasResult.Result { get => result; set => result = value; }";
        yield return "}";
    }

    private static string Join(IEnumerable<string> statements) => string.Join(" ", statements);
}
