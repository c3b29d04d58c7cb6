namespace DataCenter;

/// <summary>Which of the three blobs holds a table.</summary>
public enum Blob
{
    BuiltIn,
    Cooked,
    String,
}

/// <summary>Marks the root of a table. `number` is the table's position in the order of all tables.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TableAttribute(int number, Blob blob = Blob.Cooked) : Attribute
{
    public int Number => number;
    public Blob Blob => blob;

    /// <summary>
    /// The table's sheet files; null for a single one with the table's name. The rows of all files are joined in this order.
    /// </summary>
    public string[]? Sheets { get; set; }
}

/// <summary>
/// Marks a class for table rows. Its members are stored in the order of their declaration. Its element in a sheet has the class's name
/// without `Node`. Sheets may leave out members whose type ends with `?`; a list takes all elements of its row class.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class RowAttribute : Attribute;

/// <summary>Marks a row's key, by which a list of such rows gets a dictionary. Several marked columns make one key together.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class KeyAttribute : Attribute;

/// <summary>Marks a row's second key, by which a list of such rows gets another dictionary.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class IndexAttribute : Attribute;

/// <summary>
/// The value must occur in another column, which `path` names as "Table.Element@column". If that column is a key, this row gets a method
/// that returns the row with that value: `RefNodeBy_` and this column's name.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class ReferenceAttribute(string path) : Attribute
{
    public string Path => path;
}

/// <summary>The value is the address of an asset.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class AssetAttribute : Attribute;

/// <summary>
/// The column's attribute in sheets begins with a capital letter, like the property. Without this mark it begins with a small one.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class CapitalAttribute : Attribute;

/// <summary>
/// Marks rows that are found by their values in `columns`. Their table gets the method `GetDataNode` with these columns as parameters, or
/// `GetDataNodeByIdx` for the single column `Idx`. No two rows may have the same values in all these columns.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class LookupAttribute(params string[] columns) : Attribute
{
    public string[] Columns => columns;
}

/// <summary>Marks a column in which all rows of a list must differ, although it is no key.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class UniqueAttribute : Attribute;

/// <summary>
/// Marks a parameter that takes the id of a row in this table, or of any text if the table is "Text". `cook` checks the ids that callers
/// pass.
/// </summary>
[AttributeUsage(AttributeTargets.Parameter)]
internal sealed class RowOfAttribute(string table) : Attribute
{
    public string Table => table;
}

/// <summary>
/// Names texts that must exist for each row. Their ids consist of one of these prefixes, an underscore and the row's key.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class TextsAttribute(params string[] prefixes) : Attribute
{
    public string[] Prefixes => prefixes;
}

/// <summary>Marks the enumeration of text kinds. `StringTable` gets methods for each of its members.</summary>
[AttributeUsage(AttributeTargets.Enum)]
internal sealed class TextGettersAttribute : Attribute;
