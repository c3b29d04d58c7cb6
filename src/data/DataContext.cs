namespace DataCenter;

/// <summary>What rows and texts need to know of the program that they are loaded in.</summary>
public static class DataContext
{
    /// <summary>The tables that references between rows and the text look-ups go to.</summary>
    public static DataTables Tables
    {
        get => TablesOfThread ?? field;
        set;
    } = null!;

    /// <summary>Stands for `Tables` on one thread: a realm that shares its process with a game keeps to its own while the game reads others.</summary>
    [field: ThreadStatic]
    public static DataTables? TablesOfThread { get; set; }

    /// <summary>
    /// The language whose texts are shown. Text rows that are decoded while it is set keep only its column;
    /// tools that write blobs leave it null, and rows keep all.
    /// </summary>
    public static string? Language
    {
        get;
        set => field = value is null ? null : TextLanguages.Normalise(value);
    }

    /// <summary>The server's clock.</summary>
    public static Func<DateTime> Now { get; set; } = () => DateTime.UtcNow;

    public static Action<string> Log { get; set; } = _ => { };

    public static Action<string> LogError { get; set; } = Console.Error.WriteLine;
}
