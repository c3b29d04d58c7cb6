using System.IO.Compression;
using Microsoft.Data.Sqlite;

namespace Realm;

/// <summary>
/// Where a saved part belongs: its world, its owner, and the name of its class. The owner is a character's id, 0 for the world itself, or
/// the number of a chunk of its map with a minus.
/// </summary>
internal readonly record struct KeptPlace(int World, long Owner, string Part);

/// <summary>
/// The database of all worlds: a row for each saved part of a world or player. What was written is on the disk when `Write` returns.
/// </summary>
internal sealed class WorldFile : IDisposable
{
    // SQLite's error codes.
    private const int OrdinaryError = 1;
    private const int Busy = 5;
    private const int Malformed = 11;
    private const int NoDatabase = 26;

    // SQLite's extended error code for a file that ends too early.
    private const int CutOff = 522;

    // The version of the file's form. Raise it when an older game couldn't play on with what this one writes: the older game then leaves
    // the file alone, and says so.
    private const int Form = 2;

    // Bytes. Smaller parts are not compressed, since they would take up hardly less of the disk.
    private const int LeastToCompress = 1000;

    // The first byte of each compressed part. All others are JSON, and begin with a brace.
    private const byte CompressedMark = 0x78;

    private const string OnePart = "SELECT * FROM parts WHERE world = $0 AND owner = $1 AND part = $2";

    private readonly SqliteConnection _connection;

    /// <summary>Opens an existing file. No other realm can open it meanwhile.</summary>
    public WorldFile(string path)
    {
        _connection = Connect(path);
        try
        {
            // Transactions are written to a log beside the file, so that each waits for the disk only once.
            Run("PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
            Run($"PRAGMA user_version = {Form}");
        }
        catch
        {
            _connection.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Returns why the file can't be used now: `KeepingNotice.Newer` if a newer game has written it, `KeepingNotice.Taken` if another realm
    /// keeps it open for longer than it takes to end, or else the database's message. Null when the file is free, or damaged.
    /// </summary>
    public static string? FaultOf(string path)
    {
        if (!File.Exists(path))
            return null;
        using var connection = Connect(path);
        try
        {
            using var command = Prepare(connection, "PRAGMA user_version", []);
            command.CommandTimeout = 2;
            return (long)command.ExecuteScalar()! > Form ? KeepingNotice.Newer : null;
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            return null;
        }
        catch (SqliteException e)
        {
            return e.SqliteErrorCode == Busy ? KeepingNotice.Taken : e.Message;
        }
    }

    /// <summary>Makes a new file, or replaces the old one. It appears with all its parts or not at all.</summary>
    public static WorldFile Create(string path, Dictionary<KeptPlace, byte[]> parts)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = path + ".new";
        File.WriteAllBytes(beside, []);
        using (var file = new WorldFile(beside))
        {
            file.Run("CREATE TABLE parts (world INTEGER, owner INTEGER, part TEXT, value BLOB, PRIMARY KEY (world, owner, part))");
            file.Write(parts);
        }
        // The old file's log must not be applied to the new file.
        File.Delete(path + "-wal");
        File.Move(beside, path, overwrite: true);
        return new WorldFile(path);
    }

    /// <summary>
    /// Reads all that it can from a file that may be damaged. `IsWhole` tells whether that is everything. Parts that exist but can't be
    /// read are empty.
    /// </summary>
    public static (Dictionary<KeptPlace, byte[]> Parts, bool IsWhole) Read(string path)
    {
        var parts = new Dictionary<KeptPlace, byte[]>();
        // The database would take an empty file for a new one.
        if (new FileInfo(path) is not { Exists: true, Length: > 0 })
            return (parts, false);
        using var connection = Connect(path);
        // This query doesn't use the index, which may be all that is damaged.
        var isRead = TryRead(connection, "SELECT * FROM parts", parts);
        if (isRead && IsSound(connection))
            return (parts, true);
        // The index may list rows that this query missed, and some of these may still be readable.
        var places = new Dictionary<KeptPlace, byte[]>();
        TryRead(connection, "SELECT world, owner, part, NULL FROM parts", places);
        foreach (var place in places.Keys.Where(place => !parts.ContainsKey(place)).ToList())
        {
            var (world, owner, part) = place;
            TryRead(connection, OnePart, parts, world, owner, part);
            parts.TryAdd(place, []);
        }
        return (parts, false);
    }

    /// <summary>Reads a single part; null when it is not there or cannot be read.</summary>
    public static byte[]? ReadPart(string path, KeptPlace place)
    {
        var parts = new Dictionary<KeptPlace, byte[]>();
        try
        {
            using var connection = Connect(path);
            TryRead(connection, OnePart, parts, place.World, place.Owner, place.Part);
        }
        catch (SqliteException) { }
        return parts.GetValueOrDefault(place);
    }

    /// <summary>Writes all of these parts or none.</summary>
    public void Write(IEnumerable<KeyValuePair<KeptPlace, byte[]>> parts)
    {
        using var transaction = _connection.BeginTransaction();
        foreach (var ((world, owner, part), value) in parts)
            Run(
                "INSERT INTO parts VALUES ($0, $1, $2, $3) ON CONFLICT DO UPDATE SET value = excluded.value",
                world,
                owner,
                part,
                Compress(value)
            );
        transaction.Commit();
    }

    /// <summary>Copies all that is written into a new file.</summary>
    public void CopyTo(string path) => Run("VACUUM INTO $0", path);

    /// <summary>Fails at each write from now on, as on a full disk. For tests.</summary>
    public void Fill(bool isFull) =>
        Run(
            isFull
                ? "CREATE TEMP TRIGGER full BEFORE INSERT ON parts BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END"
                : "DROP TRIGGER full"
        );

    public void Dispose() => _connection.Dispose();

    private static SqliteConnection Connect(string path)
    {
        var options = new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Mode = SqliteOpenMode.ReadWrite,
            Pooling = false,
            DefaultTimeout = 5,
        };
        var connection = new SqliteConnection(options.ToString());
        connection.Open();
        return connection;
    }

    private static SqliteCommand Prepare(SqliteConnection connection, string text, object[] values)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i]);
        return command;
    }

    private static bool IsSound(SqliteConnection connection)
    {
        try
        {
            using var command = Prepare(connection, "PRAGMA quick_check(1)", []);
            return command.ExecuteScalar() is "ok";
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            return false;
        }
    }

    // Returns false when the file is damaged. What was read until then stays in `parts`.
    private static bool TryRead(SqliteConnection connection, string query, Dictionary<KeptPlace, byte[]> parts, params object[] values)
    {
        try
        {
            using var command = Prepare(connection, query, values);
            using var rows = command.ExecuteReader();
            // A damaged row may hold anything.
            while (rows.Read())
                if (rows[0] is long world && rows[1] is long owner && rows[2] is string part)
                    parts[new KeptPlace((int)world, owner, part)] = Decompress(rows[3] as byte[] ?? []);
            return true;
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            return false;
        }
    }

    private static byte[] Compress(byte[] value)
    {
        if (value.Length < LeastToCompress)
            return value;
        var compressed = new MemoryStream();
        using (var stream = new ZLibStream(compressed, CompressionLevel.Fastest))
            stream.Write(value);
        return compressed.ToArray();
    }

    // Returns an empty value for a damaged one.
    private static byte[] Decompress(byte[] value)
    {
        if (value is not [CompressedMark, ..])
            return value;
        var whole = new MemoryStream();
        try
        {
            using var stream = new ZLibStream(new MemoryStream(value), CompressionMode.Decompress);
            stream.CopyTo(whole);
            return whole.ToArray();
        }
        // A damaged header can also raise a `ZLibException`, which is an `IOException`.
        catch (Exception e) when (e is InvalidDataException or IOException)
        {
            return [];
        }
    }

    private static bool IsDamage(SqliteException e) =>
        e.SqliteErrorCode is OrdinaryError or Malformed or NoDatabase || e.SqliteExtendedErrorCode == CutOff;

    private void Run(string text, params object[] values)
    {
        using var command = Prepare(_connection, text, values);
        command.ExecuteNonQuery();
    }
}
