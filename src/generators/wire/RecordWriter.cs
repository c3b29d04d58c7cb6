/*
 * Yields the source lines of one record, as a small partial struct or as a class with
 * constructors, codec, log text and copying. CodecWriter, TextWriter and CopyWriter supply the
 * contents, while this class decides the inheritance: bases, sealing, constructor chaining and,
 * for tagged records, the choice of the class to create.
 */
using System.Collections.Generic;
using System.Linq;

namespace Generators.Wire;

/// <summary>Writes the generated part of a record's class.</summary>
internal sealed class RecordWriter(WireSet set, WireModel record)
{
    private readonly CodecWriter _codec = new(set, record);

    // Whether the record gets a second constructor, without the default values that a reader would replace anyway.
    private static bool HasBlank(WireSet set, CodecWriter codec, WireModel record) =>
        codec.Defaults().Any() || set.BaseOf(record) is { } parent && HasBlank(set, new CodecWriter(set, parent), parent);

    public IEnumerable<string> Write()
    {
        var name = record.Name;
        if (record.IsStruct)
        {
            yield return $"partial struct {name}";
            yield return "{";
            yield return $"    public static {name} Read(ref WireReader r) {{ var o = new {name}(); {Join(_codec.Read())} return o; }}";
            yield return $"    public void Write(ref WireWriter w) {{ {Join(_codec.Write())} }}";
            yield return "}";
            yield break;
        }

        var bases = new List<string>();
        if (record.Base == null)
            bases.Add("SharedRecord");
        // Only the topmost class with a clone names the interface, in step with CopyWriter, which
        // writes the explicit implementation in that same class.
        if (set.HasClone(record) && !set.HasClone(set.BaseOf(record)))
            bases.Add("ICustomCloneable");
        yield return $"{(set.HasDerived(record) ? "" : "sealed ")}partial class {name}{(bases.Count > 0 ? " : " + string.Join(", ", bases) : "")}";
        yield return "{";
        bool blank = HasBlank(set, _codec, record);
        if (blank)
        {
            var parent = set.BaseOf(record);
            // Without this call the blank constructor would run the parent's public one and fill
            // in its defaults after all. The constructor is private protected so that derived
            // records can chain to it.
            var pass = parent != null && HasBlank(set, new CodecWriter(set, parent), parent) ? " : base(blank)" : "";
            yield return $"    public {name}() {{ {Join(_codec.Defaults())} }}";
            yield return $"    private protected {name}(Blank blank){pass} {{ }}";
        }
        // Write puts the record's id in front as a tag of two bytes. If a family member has id 7,
        // Read takes the tag, reaches case 7 and calls that member's Create, which reads only the
        // fields. Tag 0 stands for null, and an unknown tag is reported to the reader and also
        // gives null.
        if (record.Tagged)
        {
            var cases = set.Family(record).Select(member => $"case {member.Id}: return {member.Name}.Create(ref r);");
            yield return $"    public static {name} Read(ref WireReader r) {{ var tag = r.Take(2).UInt16(0); switch (tag) {{ case 0: return null; {Join(cases)} default: r.UnknownTag(tag, \"{name}\"); return null; }} }}";
        }
        yield return $"    {(record.Tagged ? "internal" : "public")} static {name} {(record.Tagged ? "Create" : "Read")}(ref WireReader r) {{ var o = new {name}({(blank ? "default(Blank)" : "")}); {Join(_codec.Read())} return o; }}";
        yield return $"    public override void Write(ref WireWriter w) {{ {Join(_codec.Write())} }}";
        yield return $"    public override int GetLength() {_codec.Length()}";
        foreach (var line in new TextWriter(set, record).Write())
            yield return "    " + line;
        // The same blank value goes to CopyWriter, so that Clone calls the blank constructor only
        // where one was written above.
        foreach (var line in new CopyWriter(set, record, blank).Write())
            yield return "    " + line;
        yield return "}";
    }

    private static string Join(IEnumerable<string> statements) => string.Join(" ", statements);
}
