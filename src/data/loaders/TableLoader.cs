using MessagePack;

namespace DataCenter;

/// <summary>Holds one table and reads it, from its sheets or from a blob.</summary>
public abstract class TableLoader
{
    private protected TableLoader(string table, Blob blob, string[] sheets) => (Table, Blob, DataSheetList) = (table, blob, sheets);

    public string Table { get; }

    /// <summary>The blob that contains the table.</summary>
    public Blob Blob { get; }

    /// <summary>The sheet files in reading order.</summary>
    public IReadOnlyList<string> DataSheetList { get; }

    /// <summary>
    /// Returns the names of all the table's files in a folder: its own sheets, then those of single features of the game. The latter are in
    /// a subfolder with the name of the first sheet, and are sorted by name.
    /// </summary>
    public List<string> FindSheets(string folder)
    {
        var own = Path.GetFileNameWithoutExtension(DataSheetList[0]);
        var features = Path.Combine(folder, own);
        var files = Directory.Exists(features) ? Directory.GetFiles(features, "*.xml") : [];
        return [.. DataSheetList, .. files.Select(file => $"{own}/{Path.GetFileName(file)}").Order(StringComparer.Ordinal)];
    }

    /// <summary>The faults that the last `Load` found; empty when there were none.</summary>
    public string ErrorMessage { get; private set; } = "";

    /// <summary>The table's root as the base type of all roots; null until the table is loaded.</summary>
    public abstract Node? AnyRoot { get; }

    public abstract Type RootType { get; }

    internal abstract Node? Read(ReadOnlyMemory<byte> value, MessagePackSerializerOptions options);
    internal abstract void Restore(Node? root);
    internal abstract byte[] Write(MessagePackSerializerOptions options);
    private protected abstract void Store(SheetElement sheet, List<Finding> findings, SheetColumns columns);

    /// <summary>
    /// Reads the table from the sheets in a folder. If there are faults, this returns false and the table keeps its old root.
    /// </summary>
    public bool Load(string folder)
    {
        var findings = new List<Finding>();
        Load(folder, FormulaBook.Read(Path.Combine(folder, FormulaBook.FileName), findings), findings, new SheetColumns());
        return findings.Count == 0;
    }

    internal void Load(string folder, FormulaBook formulas, List<Finding> findings, SheetColumns columns)
    {
        var before = findings.Count;
        SheetElement? root = null;
        foreach (var sheet in FindSheets(folder))
        {
            var element = SheetFile.Read(Path.Combine(folder, sheet), formulas, findings);
            if (element is not null && element.Name != Table)
            {
                findings.Add(
                    new Finding(element.File, element.Line, element.Column, $"the first element must be '{Table}', not '{element.Name}'")
                );
            }

            if (root is null)
                root = element;
            else if (element is not null)
                root.Children.AddRange(element.Children);
        }

        var good = AnyRoot;
        var areFilesGood = findings.Count == before;
        if (root is not null)
            Store(root, findings, columns);

        if (!areFilesGood)
            Restore(good);

        ErrorMessage = findings.Count == before ? "" : $"{GetType().Name} Error: {string.Join("\r\n", findings.Skip(before))}";
    }
}

/// <summary>A loader that knows the type of its table's root.</summary>
public abstract class TableLoader<TRoot>(string table, Blob blob, params string[] sheets) : TableLoader(table, blob, sheets)
    where TRoot : Node, new()
{
    /// <summary>The table's root; null until the table is loaded.</summary>
    public TRoot Root { get; set; } = null!;

    public override Node? AnyRoot => Root;

    public override Type RootType => typeof(TRoot);

    internal override Node? Read(ReadOnlyMemory<byte> value, MessagePackSerializerOptions options) =>
        MessagePackSerializer.Deserialize<TRoot?>(value, options);

    internal override void Restore(Node? root) => Root = (TRoot)root!;

    internal override byte[] Write(MessagePackSerializerOptions options) => MessagePackSerializer.Serialize(Root, options);

    private protected override void Store(SheetElement sheet, List<Finding> findings, SheetColumns columns)
    {
        var before = findings.Count;
        var root = new SheetReader(findings, columns).Root<TRoot>(Table, sheet);
        if (findings.Count == before)
            Root = root;
    }
}
