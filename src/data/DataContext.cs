namespace DataCenter;

/// What rows and texts need to know of the program that they are loaded in.
public static class DataContext
{
    /// The tables that references between rows and the text look-ups go to.
    public static DataTables Tables { get; set; } = null!;

    /// The language whose texts are shown. Text rows that are decoded while it is set keep only its column;
    /// tools that write blobs leave it null, and rows keep all.
    public static string? Language
    {
        get;
        set => field = value is null ? null : TextLanguages.Normalise(value);
    }

    /// The server's clock.
    public static Func<DateTime> Now { get; set; } = () => DateTime.UtcNow;

    public static Action<string> Log { get; set; } = _ => { };

    public static Action<string> LogError { get; set; } = Console.Error.WriteLine;
}
