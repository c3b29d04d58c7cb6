namespace DataCenter;

/// <summary>
/// An XML element of a sheet, with its position in the file. Rows made by the same `Repeat` have the same position and differ in
/// `Variables`.
/// </summary>
internal sealed class SheetElement(string file, string name, int line, int column, string variables = "")
{
    public string File => file;
    public string Name => name;
    public int Line => line;
    public int Column => column;

    /// <summary>The values of the variables, such as "n = 3", if a `Repeat` made this element; otherwise empty.</summary>
    public string Variables => variables;

    public List<SheetAttribute> Attributes { get; } = [];
    public List<SheetElement> Children { get; } = [];
}

internal readonly record struct SheetAttribute(string Name, string Value, int Line, int Column);
