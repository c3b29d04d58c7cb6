namespace DataCenter;

/// <summary>What rows and texts need from the program that loads them.</summary>
public static class DataContext
{
    /// <summary>The tables that are used when a row refers to another row, or when a text is searched by its id.</summary>
    public static DataTables Tables
    {
        get => TablesOfThread ?? field;
        set;
    } = null!;

    /// <summary>
    /// Replaces `Tables` on one thread. A realm that runs in the game's process uses its own tables on its thread, whatever the game has
    /// loaded.
    /// </summary>
    [field: ThreadStatic]
    public static DataTables? TablesOfThread { get; set; }

    /// <summary>
    /// The language whose texts are shown. Text rows that are read while it is set keep only this language. Tools that write blobs leave it
    /// null, so that rows keep all languages.
    /// </summary>
    public static string? Language
    {
        get;
        set => field = value is null ? null : TextLanguages.Normalise(value);
    }

    /// <summary>Returns the time for texts such as "2 hours ago". The client sets it to the server's time.</summary>
    public static Func<DateTime> Now { get; set; } = () => DateTime.UtcNow;

    public static Action<string> Log { get; set; } = _ => { };

    public static Action<string> LogError { get; set; } = Console.Error.WriteLine;
}
