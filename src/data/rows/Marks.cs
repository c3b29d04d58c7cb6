namespace DataCenter;

/// Which of the three blobs holds a table.
public enum Blob
{
    BuiltIn,
    Cooked,
    String,
}

/// The root of a table: its rows and their maps. `number` is the table's place in the one order of all tables.
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TableAttribute(int number, Blob blob = Blob.Cooked) : Attribute
{
    public int Number => number;
    public Blob Blob => blob;

    /// Sheet files where they are not the table's name; rows of later files follow those of the first.
    public string[]? Sheets { get; set; }
}

/// A class whose members travel in declaration order, in sheets as an element named like the class less `Node`.
/// `string?` and `XNode?` may be left out of a sheet; a list takes every element of its row class.
[AttributeUsage(AttributeTargets.Class)]
internal sealed class RowAttribute : Attribute;

/// Lists of this row get a map by this column; several marked columns make one tuple.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class KeyAttribute : Attribute;

/// Lists of this row get a second map, by this column.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class IndexAttribute : Attribute;

/// The value must stand in the named column, "Table.Element@column"; the row gets `RefNodeBy_` and the column's name.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class ReferenceAttribute(string path) : Attribute
{
    public string Path => path;
}

/// The value is the address of an asset.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class AssetAttribute : Attribute;

/// The sheet attribute is spelt like the property, capital included.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class CapitalAttribute : Attribute;

/// Rows that are found by several columns together: lists of them get `GetDataNode` with these columns. No two rows may agree in all.
[AttributeUsage(AttributeTargets.Class)]
internal sealed class LookupAttribute(params string[] columns) : Attribute
{
    public string[] Columns => columns;
}

/// No two rows of a list may have the same value here, although nothing looks them up by it.
[AttributeUsage(AttributeTargets.Property)]
internal sealed class UniqueAttribute : Attribute;

/// The parameter names a row of that table, "Text" for one of any texts: `cook` looks at what callers hand over.
[AttributeUsage(AttributeTargets.Parameter)]
internal sealed class RowOfAttribute(string table) : Attribute
{
    public string Table => table;
}

/// Texts that a row needs: for each prefix the id made of prefix, underscore and the row's key.
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TextsAttribute(params string[] prefixes) : Attribute
{
    public string[] Prefixes => prefixes;
}

/// Gives `StringTable` a getter for each member.
[AttributeUsage(AttributeTargets.Enum)]
internal sealed class TextGettersAttribute : Attribute;
