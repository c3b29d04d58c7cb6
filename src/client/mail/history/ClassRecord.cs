/*
 * Converts between a list of named values and the bytes of a single class record. `Write` emits
 * header, library, class description, values and end mark, and `Read` consumes them in the same
 * order. Fields carry no names or lengths of their own, so a change to the order or size of one
 * shifts everything behind it and must be made on both sides.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// Reads and writes one object whose members are texts and whole numbers, in the [MS-NRBF] format. Types that the data name are never
/// created, so that a manipulated file can do no harm.
/// </summary>
public static class ClassRecord
{
    /// <summary>
    /// Ids must be unique within the data: the root has 1, the library 2, and texts start at 3.
    /// </summary>
    private const int RootId = 1;
    private const int LibraryId = 2;

    private enum Record : byte
    {
        Header = 0,
        ClassWithMembersAndTypes = 5,
        ObjectString = 6,
        MemberReference = 9,
        ObjectNull = 10,
        End = 11,
        Library = 12,
    }

    /// <summary>
    /// The implicit values 0, 1 and 2 are written to the data as codes of the format, so the order
    /// of these members must not change.
    /// </summary>
    private enum MemberKind : byte
    {
        Primitive,
        String,
        Object,
    }

    private enum Primitive : byte
    {
        Int32 = 8,
        Int64 = 9,
    }

    /// <summary>Each value is a text, an `int` or a `long`.</summary>
    public static byte[] Write(string className, List<(string Name, object Value)> members)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write((byte)Record.Header);
        // The root object's id, no header (-1), and version 1.0 of the format.
        foreach (var number in (int[])[RootId, -1, 1, 0])
            writer.Write(number);
        writer.Write((byte)Record.Library);
        writer.Write(LibraryId);
        writer.Write(nameof(Verdanth));
        writer.Write((byte)Record.ClassWithMembersAndTypes);
        writer.Write(RootId);
        writer.Write(className);
        writer.Write(members.Count);
        foreach (var (name, _) in members)
            writer.Write(name);
        // The description is grouped by column: all names, then all kinds, then the number types.
        // Texts have no entry in the last group.
        foreach (var (_, value) in members)
            writer.Write((byte)(value is string ? MemberKind.String : MemberKind.Primitive));
        foreach (var (_, value) in members.Where(static member => member.Value is not string))
            writer.Write((byte)(value is long ? Primitive.Int64 : Primitive.Int32));
        // Links the class to the library record above, so both must carry the same id.
        writer.Write(LibraryId);
        // The id follows the member's position, and numbers leave gaps: for a text, an `int` and a
        // text, the texts get 3 and 5.
        for (var i = 0; i < members.Count; i++)
            WriteValue(writer, members[i].Value, LibraryId + 1 + i);
        writer.Write((byte)Record.End);
        return stream.ToArray();
    }

    /// <summary>Returns the members by name; null unless the bytes hold exactly one complete object of this class.</summary>
    public static Dictionary<string, object?>? Read(byte[] bytes, string className)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        try
        {
            Expect(reader, Record.Header);
            // Skips the root id, the header id and the two version numbers, 16 bytes in all.
            reader.ReadBytes(4 * sizeof(int));
            Expect(reader, Record.Library);
            reader.ReadInt32();
            reader.ReadString();
            Expect(reader, Record.ClassWithMembersAndTypes);
            reader.ReadInt32();
            if (reader.ReadString() != className)
                return null;
            var members = ReadMembers(reader);
            Expect(reader, Record.End);
            return members;
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            // Data that ends early raises an `EndOfStreamException`, which is an `IOException`; an
            // unexpected record or kind raises a `FormatException`. Both become null, so callers
            // need no handler for damaged data.
            return null;
        }
    }

    /// <summary>
    /// The last branch unboxes, so the value must be exactly an `int`; a `short`, for example,
    /// would throw. The choice between `long` and `int` must agree with the type codes in `Write`.
    /// </summary>
    private static void WriteValue(BinaryWriter writer, object value, int objectId)
    {
        if (value is string text)
        {
            writer.Write((byte)Record.ObjectString);
            writer.Write(objectId);
            writer.Write(text);
        }
        else if (value is long large)
            writer.Write(large);
        else
            writer.Write((int)value);
    }

    private static Dictionary<string, object?> ReadMembers(BinaryReader reader)
    {
        var count = reader.ReadInt32();
        // Each member takes at least one byte, so a count above the length cannot be genuine and
        // is refused before any list is built.
        if (count < 0 || count > reader.BaseStream.Length)
            throw new FormatException();
        // `ToList` and `ConvertAll` read at once. A lazy sequence here would mix the reads of
        // names, kinds and number types, which lie one group after the other.
        var names = Enumerable.Range(0, count).Select(_ => reader.ReadString()).ToList();
        var kinds = names.ConvertAll(_ => (MemberKind)reader.ReadByte());
        var primitives = kinds.ConvertAll(kind => kind == MemberKind.Primitive ? (Primitive)reader.ReadByte() : default);
        reader.ReadInt32();
        Dictionary<string, object?> members = [];
        Dictionary<int, string> texts = [];
        // A kind of `Object` is accepted if its value is a text or null. Should a name occur
        // twice, the later value wins.
        for (var i = 0; i < count; i++)
            members[names[i]] = (kinds[i], primitives[i]) switch
            {
                (MemberKind.Primitive, Primitive.Int32) => reader.ReadInt32(),
                (MemberKind.Primitive, Primitive.Int64) => reader.ReadInt64(),
                (MemberKind.String or MemberKind.Object, _) => ReadText(reader, texts),
                _ => throw new FormatException(),
            };
        return members;
    }

    // Reads a text. A text that occurs again is stored as a reference to the first one.
    private static string? ReadText(BinaryReader reader, Dictionary<int, string> texts)
    {
        // A text stored with id 3 is remembered in `texts`, so a later reference to 3 returns it
        // again. A reference to an id not read before gives null. `WriteValue` stores each text in
        // full and makes no references.
        switch ((Record)reader.ReadByte())
        {
            case Record.ObjectString:
                var id = reader.ReadInt32();
                texts[id] = reader.ReadString();
                return texts[id];
            case Record.MemberReference:
                return texts.GetValueOrDefault(reader.ReadInt32());
            case Record.ObjectNull:
                return null;
            default:
                throw new FormatException();
        }
    }

    /// <summary>
    /// Consumes one byte, even when it does not match, so it cannot be used to look ahead.
    /// </summary>
    private static void Expect(BinaryReader reader, Record record)
    {
        if (reader.ReadByte() != (byte)record)
            throw new FormatException();
    }
}
