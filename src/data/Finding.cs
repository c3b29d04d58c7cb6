namespace DataCenter;

/// <summary>
/// A fault in a content file. Its text has a form from which an editor can jump to the place. Lines and columns begin with 1; 0 is unknown.
/// </summary>
public readonly record struct Finding(string File, int Line, int Column, string Cause) : IComparable<Finding>
{
    public int CompareTo(Finding other) =>
        (string.CompareOrdinal(File, other.File), Line.CompareTo(other.Line), Column.CompareTo(other.Column)) switch
        {
            (not 0 and var file, _, _) => file,
            (_, not 0 and var line, _) => line,
            (_, _, not 0 and var column) => column,
            _ => string.CompareOrdinal(Cause, other.Cause),
        };

    public override string ToString()
    {
        if (Line == 0)
            return $"{File}: {Cause}";

        return Column == 0 ? $"{File}:{Line}: {Cause}" : $"{File}:{Line}:{Column}: {Cause}";
    }
}
