namespace DataCenter;

/// <summary>
/// An element of a sheet with the place it came from. Rows made by a `Repeat` share their place and differ in `Variables`.
/// </summary>
internal sealed class SheetElement(string file, string name, int line, int column, string variables = "")
{
    public string File => file;
    public string Name => name;
    public int Line => line;
    public int Column => column;

    /// <summary>"n = 3" where a formula made this element.</summary>
    public string Variables => variables;

    public List<SheetAttribute> Attributes { get; } = [];
    public List<SheetElement> Children { get; } = [];
}

internal readonly record struct SheetAttribute(string Name, string Value, int Line, int Column);
