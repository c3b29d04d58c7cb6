using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;

namespace Generators.Wire;

/// <summary>
/// All records and messages. The code for one of them often depends on others, such as its base or the records that it contains.
/// </summary>
internal sealed class WireSet
{
    private readonly Dictionary<string, WireModel> _records;
    private readonly ILookup<string?, WireModel> _derived;
    private readonly Dictionary<string, int?> _widths = [];

    public WireSet(ImmutableArray<WireModel> records, ImmutableArray<WireModel> messages)
    {
        Records = records.OrderBy(record => record.Name, System.StringComparer.Ordinal).ToImmutableArray();
        Messages = messages.OrderBy(message => message.Name, System.StringComparer.Ordinal).ToImmutableArray();
        _records = records.ToDictionary(record => record.Name);
        _derived = records.ToLookup(record => record.Base);
    }

    public ImmutableArray<WireModel> Records { get; }
    public ImmutableArray<WireModel> Messages { get; }

    public WireModel Record(WireType type) => _records[type.Name];

    public WireModel? BaseOf(WireModel record) => record.Base == null ? null : _records[record.Base];

    public bool HasDerived(WireModel record) => _derived[record.Name].Any();

    /// <summary>A record and all that derive from it.</summary>
    public IEnumerable<WireModel> Family(WireModel record) => _derived[record.Name].SelectMany(Family).Prepend(record);

    /// <summary>
    /// Whether the record can be cloned. That holds for all records that derive from a cloneable one; the clone has the derived type.
    /// </summary>
    public bool HasClone(WireModel? record) => record != null && (record.Copy != CopyKind.None || HasClone(BaseOf(record)));

    /// <summary>Returns all fields in the order in which they are sent: those of the base records first.</summary>
    public IEnumerable<WireField> Fields(WireModel type) => BaseOf(type) is { } parent ? Fields(parent).Concat(type.Fields) : type.Fields;

    /// <summary>Returns how many bytes a value of this type takes when it is sent; null when that depends on the value.</summary>
    public int? Width(WireType type)
    {
        if (type.Width > 0)
            return type.Width;
        if (type.Kind != WireKind.Record)
            return null;
        var record = Record(type);
        if (record.Tagged && HasDerived(record))
            return null;
        return Width(record);
    }

    public int? Width(WireModel type)
    {
        if (!_widths.TryGetValue(type.Name, out var width))
        {
            width = type.Tagged || type.IsMessage ? 2 : 0;
            foreach (var field in Fields(type))
                width += Width(field.Type);
            _widths[type.Name] = width;
        }
        return width;
    }

    /// <summary>
    /// Returns the fewest bytes that a received value of this type can take. A tagged record may consist of its tag alone.
    /// </summary>
    public int Least(WireType type)
    {
        if (type.Width > 0)
            return type.Width;
        if (type.Kind != WireKind.Record)
            return 4;
        return Record(type) is { Tagged: false } record ? Fields(record).Sum(field => Least(field.Type)) : 2;
    }

    public bool HoldsItself(WireModel record) => Reaches(record, record.Name, []);

    // Whether a record can contain one with this name, at any depth.
    private bool Reaches(WireModel from, string name, HashSet<string> seen) =>
        Held(from).Any(held => held.Name == name || seen.Add(held.Name) && Reaches(held, name, seen));

    private IEnumerable<WireModel> Held(WireModel by)
    {
        foreach (var field in Fields(by))
        {
            var type = field.Type.Item ?? field.Type;
            if (type.Kind != WireKind.Record)
                continue;
            var record = Record(type);
            foreach (var held in record.Tagged ? Family(record) : [record])
                yield return held;
        }
    }

    public IEnumerable<string> Faults()
    {
        foreach (var type in Records.Concat(Messages))
        {
            if (type.Fault != null)
                yield return type.Fault;
        }
        foreach (var record in Records)
        {
            if (HoldsItself(record))
                yield return $"{record.Name} can hold itself, so a frame could nest it until the reader's stack ends";
        }
        foreach (var clash in Records.GroupBy(type => type.Id).Concat(Messages.GroupBy(type => type.Id)).Where(group => group.Count() > 1))
            yield return $"{string.Join(" and ", clash.Select(type => type.Name))} have the id {clash.Key}: give the later one an Id of its own";
    }
}
