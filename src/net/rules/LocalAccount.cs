using System.Security.Cryptography;
using System.Text.Json;

namespace NetworkMessage;

/// <summary>
/// The account of whoever plays on this computer: random, the same from start to start, and in two files, each of them for the other's
/// damage, that only its user can read.
/// </summary>
public sealed record LocalAccount(long Serial, string Token)
{
    /// <summary>Its name in the folder of what the game saves.</summary>
    public const string FileName = "account.json";

    private const UnixFileMode OnlyUser = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public override string ToString() => Serial.ToString();

    /// <summary>
    /// Null when there is none, or only damage: see `IsThere`. Fails when the file cannot be read now; with another account the player would
    /// find an empty city.
    /// </summary>
    public static LocalAccount? Read(string path, Action<string> log)
    {
        var (first, second) = (Parse(path, log), Parse(CopyOf(path), log));
        var known = first ?? second;
        if (known is not null && first != second)
            known.Keep(path, log);
        return known;
    }

    public static bool IsThere(string path) => File.Exists(path) || File.Exists(CopyOf(path));

    /// <summary>Makes one, and puts the one that was there aside. If it cannot be kept, it lasts for this run.</summary>
    /// <param name="serial">An account that gets a new token; 0 for a new one.</param>
    public static LocalAccount Make(string path, Action<string> log, long serial = 0)
    {
        var made = new LocalAccount(
            serial != 0 ? serial : RandomNumberGenerator.GetInt32(1, int.MaxValue),
            Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32))
        );
        if (File.Exists(path))
            File.Move(path, path + ".damaged", overwrite: true);
        made.Keep(path, log);
        return made;
    }

    public static void Delete(string path)
    {
        File.Delete(path);
        File.Delete(CopyOf(path));
    }

    /// <summary>The one of the two files that is there, for a player who looks for it.</summary>
    public static string FindFile(string path) => File.Exists(path) ? path : CopyOf(path);

    private static string CopyOf(string path) => path + ".copy";

    private static LocalAccount? Parse(string path, Action<string> log)
    {
        if (!File.Exists(path))
            return null;
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, OnlyUser);
        try
        {
            if (JsonSerializer.Deserialize<LocalAccount>(File.ReadAllBytes(path)) is { Serial: > 0, Token.Length: > 0 } known)
                return known;
        }
        catch (JsonException) { }
        log($"{path} is damaged.");
        return null;
    }

    private void Keep(string path, Action<string> log)
    {
        try
        {
            Write(path);
            Write(CopyOf(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log($"The account cannot be kept: {e.Message}");
        }
    }

    private void Write(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OnlyUser;
        var beside = path + ".new";
        File.Delete(beside);
        using (var file = new FileStream(beside, options))
        {
            JsonSerializer.Serialize(file, this);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }
}
