using System.Security.Cryptography;
using System.Text.Json;
using Engine;

namespace Verdanth;

/// <summary>
/// The account of whoever plays on this computer: random, the same from start to start, and in a file that only its user
/// can read.
/// </summary>
internal sealed record LocalAccount(long Serial, string Token)
{
    private const UnixFileMode OnlyUser = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public override string ToString() => Serial.ToString();

    /// <summary>
    /// Makes one when there is none; if that cannot be kept, it lasts for this run. Null when there is one that cannot be read now: with
    /// another the player would find an empty city.
    /// </summary>
    public static LocalAccount? Open(string path)
    {
        try
        {
            if (Read(path) is { } known)
                return known;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The account cannot be read: {e.Message}");
            return null;
        }
        var made = new LocalAccount(
            RandomNumberGenerator.GetInt32(1, int.MaxValue),
            Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32))
        );
        try
        {
            made.Write(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The account cannot be kept: {e.Message}");
        }
        return made;
    }

    private static LocalAccount? Read(string path)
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
        File.Move(path, path + ".damaged", overwrite: true);
        Log.Error($"{path} is damaged; a new account begins. The old file is kept beside it.");
        return null;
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
            JsonSerializer.Serialize(file, this);
        File.Move(beside, path);
    }
}
