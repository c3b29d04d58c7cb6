namespace DataCenter;

/// <summary>Which of the three blobs holds a table.</summary>
public enum Blob
{
    BuiltIn,
    Cooked,
    String,
}

/// <summary>The root of a table: its rows and their maps. `number` is the table's place in the one order of all tables.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TableAttribute(int number, Blob blob = Blob.Cooked) : Attribute
{
    public int Number => number;
    public Blob Blob => blob;

    /// <summary>Sheet files where they are not the table's name; rows of later files follow those of the first.</summary>
    public string[]? Sheets { get; set; }
}

/// <summary>
/// A class whose members travel in declaration order, in sheets as an element named like the class less `Node`.
/// `string?` and `XNode?` may be left out of a sheet; a list takes every element of its row class.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class RowAttribute : Attribute;

/// <summary>Lists of this row get a map by this column; several marked columns make one tuple.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class KeyAttribute : Attribute;

/// <summary>Lists of this row get a second map, by this column.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class IndexAttribute : Attribute;

/// <summary>The value must stand in the named column, "Table.Element@column"; the row gets `RefNodeBy_` and the column's name.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class ReferenceAttribute(string path) : Attribute
{
    public string Path => path;
}

/// <summary>The value is the address of an asset.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class AssetAttribute : Attribute;

/// <summary>The sheet attribute is spelt like the property, capital included.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class CapitalAttribute : Attribute;

/// <summary>
/// Rows that are found by several columns together: lists of them get `GetDataNode` with these columns. No two rows may agree in all.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class LookupAttribute(params string[] columns) : Attribute
{
    public string[] Columns => columns;
}

/// <summary>No two rows of a list may have the same value here, although nothing looks them up by it.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class UniqueAttribute : Attribute;

/// <summary>The parameter names a row of that table, "Text" for one of any texts: `cook` looks at what callers hand over.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
internal sealed class RowOfAttribute(string table) : Attribute
{
    public string Table => table;
}

/// <summary>Texts that a row needs: for each prefix the id made of prefix, underscore and the row's key.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TextsAttribute(params string[] prefixes) : Attribute
{
    public string[] Prefixes => prefixes;
}

/// <summary>Gives `StringTable` a getter for each member.</summary>
[AttributeUsage(AttributeTargets.Enum)]
internal sealed class TextGettersAttribute : Attribute;
