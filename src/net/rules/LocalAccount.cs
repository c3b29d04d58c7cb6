using System.Security.Cryptography;
using System.Text.Json;

namespace NetworkMessage;

/// <summary>
/// The player's account on this computer, with a random number and token. It is saved in two files, so that one can replace the other when
/// it is damaged. Only the computer's user can read them.
/// </summary>
public sealed record LocalAccount(long Serial, string Token)
{
    /// <summary>The account's file in the folder where the game saves its data.</summary>
    public const string FileName = "account.json";

    private const UnixFileMode OnlyUser = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public override string ToString() => Serial.ToString();

    /// <summary>
    /// Reads the account. Returns null when both files are missing (`IsThere` is then false) or damaged. Throws when a file can't be read
    /// at the moment, since a new account would give the player an empty city.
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

    /// <summary>
    /// Creates an account and renames the old file, if there is one. If the new account can't be saved, it is lost when the game closes.
    /// </summary>
    /// <param name="serial">The number of an existing account, which gets a new token; 0 creates a new account.</param>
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

    /// <summary>Returns the path of the account's file, or that of its copy when the file is missing, to show it to the player.</summary>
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
