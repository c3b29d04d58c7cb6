using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace DataCenter;

/// <summary>
/// Reads the rows of one table from its sheets. A fault is reported with its position in the file, and the column gets its default value.
/// </summary>
internal sealed partial class SheetReader(List<Finding> findings, SheetColumns columns)
{
    private readonly Dictionary<(string, string), string> _paths = [];
    private readonly List<string> _asked = [];

    private SheetElement _row = null!;
    private string _path = "";
    private SheetAttribute _last;
    private List<SheetElement> _rows = [];

    /// <summary>Reads a table's root. An empty element is valid: the table then has no rows.</summary>
    public T Root<T>(string table, SheetElement element)
        where T : Node, new()
    {
        columns.AddTable(table);
        return Read<T>(element, table);
    }

    public string Text(string column) => Find(column, required: true) ? _last.Value : "";

    public string? TextOrNull(string column) => Find(column, required: false) ? _last.Value : null;

    public int Int(string column) => Number<int>(column) ?? 0;

    public int? IntOrNull(string column) => Number<int>(column, required: false);

    public long Long(string column) => Number<long>(column) ?? 0;

    public long? LongOrNull(string column) => Number<long>(column, required: false);

    public float Float(string column) => Number<float>(column) ?? 0;

    public float? FloatOrNull(string column) => Number<float>(column, required: false);

    public double Double(string column) => Number<double>(column) ?? 0;

    public bool Bool(string column) => Truth(column, required: true) ?? false;

    public bool? BoolOrNull(string column) => Truth(column, required: false);

    public T Enum<T>(string column)
        where T : struct, Enum => Member<T>(column, required: true) ?? default;

    public T? EnumOrNull<T>(string column)
        where T : struct, Enum => Member<T>(column, required: false);

    public Vector3 Vector(string column)
    {
        if (!Find(column, required: true))
            return default;

        var match = VectorText().Match(_last.Value);
        if (!match.Success)
        {
            Fault("is no position, which reads: x=1.5, y=0, z=-2");
            return default;
        }

        float Part(int group) => float.Parse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture);
        return new Vector3(Part(1), Part(2), Part(3));
    }

    /// <summary>Notes that other columns can refer to the value, which is that of the column read last.</summary>
    public T Key<T>(T value)
    {
        columns.AddKey(ColumnPath(), value);
        return value;
    }

    /// <summary>Notes that the value, which is that of the column read last, must exist in the column `to`.</summary>
    public T Reference<T>(T value, string to)
    {
        // A missing column that is required has already been reported.
        if (value is not null && _last.Name is not null)
            columns.AddReference(ColumnPath(), to, value, new Finding(_row.File, _last.Line, _last.Column, _row.Variables));

        return value;
    }

    /// <summary>Notes that the value, which is that of the column read last, is an asset's address.</summary>
    public T Asset<T>(T value)
    {
        if (value is string { Length: > 0 } address)
            columns.AddAsset(address, new Finding(_row.File, _last.Line, _last.Column, _row.Variables));

        return value;
    }

    /// <summary>Notes that the row needs a text with this id.</summary>
    public void NeedText(string id) => columns.AddText(id, new Finding(_row.File, _row.Line, _row.Column, _row.Variables));

    /// <summary>Notes that the row needs this thing to exist, as a cost or a reward.</summary>
    public void NeedStuff(EStuffType? type, string? id)
    {
        if (type is { } kind && id is not null)
            columns.AddStuff(kind, id, new Finding(_row.File, _row.Line, _row.Column, _row.Variables));
    }

    /// <summary>Notes that the text must exist in every language of the game.</summary>
    public void NeedTranslations(StringRow text) =>
        columns.AddTranslated(text, new Finding(_row.File, _row.Line, _row.Column, _row.Variables));

    public T Node<T>(string element)
        where T : Node, new()
    {
        // A root without any elements is valid: its table has no content yet.
        var node = NodeOrNull<T>(element);
        if (node is null && (_row.Children.Count > 0 || _path.Contains('.')))
            Note(_row, $"'{element}' is missing in '{_row.Name}'");

        return node!;
    }

    public T? NodeOrNull<T>(string element)
        where T : Node, new()
    {
        var found = Children(element);
        if (found.Count > 1)
            Note(found[1], $"only one '{element}' may stand here");

        return found.Count == 0 ? null : Read<T>(found[0], PathOf(element));
    }

    public T[] List<T>(string element)
        where T : Node, new()
    {
        var found = Children(element);
        var rows = new T[found.Count];
        var path = PathOf(element);
        for (var i = 0; i < rows.Length; i++)
            rows[i] = Read<T>(found[i], path);

        _rows = found;
        return rows;
    }

    /// <summary>Makes a dictionary of the rows by their key. The rows must be those of the list read last.</summary>
    public Dictionary<TKey, T> Map<TKey, T>(T[] rows)
        where TKey : notnull
        where T : Node, IKeyed<TKey> => Maps.ByKey<TKey, T>(rows, (row, cause) => Note(_rows[row], cause));

    /// <summary>Makes a dictionary of the rows by their second key. The rows must be those of the list read last.</summary>
    public Dictionary<TKey, T> IndexMap<TKey, T>(T[] rows)
        where TKey : notnull
        where T : Node, IIndexed<TKey> => Maps.ByIndex<TKey, T>(rows, (row, cause) => Note(_rows[row], cause));

    /// <summary>Makes a dictionary of the rows by several columns. The rows must be those of the list read last.</summary>
    public Dictionary<TKey, T> Lookup<TKey, T>(T[] rows, Func<T, TKey> columns)
        where TKey : notnull
        where T : Node => Maps.ByColumns(rows, columns, (row, cause) => Note(_rows[row], cause));

    private T Read<T>(SheetElement element, string path)
        where T : Node, new()
    {
        var (outerRow, outerPath, outerAsked) = (_row, _path, _asked.Count);
        (_row, _path) = (element, path);
        var row = new T();
        row.Read(this);
        NoteUnknown(outerAsked);
        _asked.RemoveRange(outerAsked, _asked.Count - outerAsked);
        (_row, _path) = (outerRow, outerPath);
        return row;
    }

    private bool Find(string column, bool required)
    {
        _asked.Add(column);
        foreach (var attribute in _row.Attributes)
        {
            if (attribute.Name == column)
            {
                _last = attribute;
                return true;
            }
        }

        _last = default;
        if (required)
            Note(_row, $"'{column}' is missing in '{_row.Name}'");

        return false;
    }

    private List<SheetElement> Children(string element)
    {
        _asked.Add(element);
        return _row.Children.FindAll(child => child.Name == element);
    }

    private T? Number<T>(string column, bool required = true)
        where T : struct, INumber<T>
    {
        if (!Find(column, required))
            return null;

        var style = T.IsInteger(T.One / (T.One + T.One)) ? NumberStyles.Integer : NumberStyles.Float;
        if (T.TryParse(_last.Value, style, CultureInfo.InvariantCulture, out var number))
            return number;

        Fault(style == NumberStyles.Integer ? "is no whole number" : "is no number");
        return null;
    }

    private bool? Truth(string column, bool required)
    {
        if (!Find(column, required))
            return null;

        switch (_last.Value.ToLowerInvariant())
        {
            case "true" or "1":
                return true;
            case "false" or "0":
                return false;
            default:
                Fault("is neither true nor false");
                return null;
        }
    }

    private T? Member<T>(string column, bool required)
        where T : struct, Enum
    {
        if (!Find(column, required))
            return null;

        // Only names are accepted, since the numbers of an enumeration's members can change.
        if (
            _last.Value.Length > 0
            && char.IsLetter(_last.Value[0])
            && System.Enum.TryParse<T>(_last.Value, ignoreCase: true, out var member)
        )
        {
            return member;
        }

        var names = System.Enum.GetNames<T>();
        var nearest = Nearest(_last.Value, names);
        Fault($"is no {typeof(T).Name}{(nearest.Length > 0 || names.Length > 12 ? nearest : ": " + string.Join(", ", names))}");
        return null;
    }

    private void NoteUnknown(int asked)
    {
        // The attributes and elements that the row's class has asked for. All others are unknown.
        var known = _asked.GetRange(asked, _asked.Count - asked);
        foreach (var attribute in _row.Attributes)
        {
            if (!known.Contains(attribute.Name))
                Note(attribute.Line, attribute.Column, $"'{_row.Name}' has no column '{attribute.Name}'{Nearest(attribute.Name, known)}");
        }

        foreach (var child in _row.Children)
        {
            if (!known.Contains(child.Name))
                Note(child, $"'{_row.Name}' has no element '{child.Name}'{Nearest(child.Name, known)}");
        }
    }

    private static string Nearest(string name, IEnumerable<string> known)
    {
        var (best, distance) = (
            known.Select(other => (Name: other, Distance: Distance(name, other))).OrderBy(pair => pair.Distance).FirstOrDefault()
        );
        return best is not null && distance <= Math.Max(2, name.Length / 3) ? $"; did you mean '{best}'?" : "";
    }

    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var above = row[j];
                var same = char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]);
                row[j] = Math.Min(Math.Min(above, row[j - 1]) + 1, corner + (same ? 0 : 1));
                corner = above;
            }
        }

        return row[b.Length];
    }

    private string ColumnPath() => Join("@", _last.Name);

    private string PathOf(string element) => Join(".", element);

    private string Join(string sign, string? name)
    {
        if (!_paths.TryGetValue((_path + sign, name ?? ""), out var path))
            _paths[(_path + sign, name ?? "")] = path = _path + sign + name;

        return path;
    }

    private void Fault(string cause) => Note(_last.Line, _last.Column, $"{_last.Name}: '{_last.Value}' {cause}");

    private void Note(SheetElement element, string cause) =>
        findings.Add(
            new Finding(
                element.File,
                element.Line,
                element.Column,
                element.Variables.Length == 0 ? cause : $"{cause} (for {element.Variables})"
            )
        );

    private void Note(int line, int column, string cause) =>
        findings.Add(new Finding(_row.File, line, column, _row.Variables.Length == 0 ? cause : $"{cause} (for {_row.Variables})"));

    [GeneratedRegex(@"\(*[xX]\s*=\s*([+-]?\d+\.?\d*)\s*\,*\s*[yY]\s*=\s*([+-]?\d+\.?\d*)\s*\,*\s*[zZ]\s*=\s*([+-]?\d+\.?\d*)\)*")]
    private static partial Regex VectorText();
}
