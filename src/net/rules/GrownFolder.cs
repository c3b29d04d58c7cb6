namespace NetworkMessage;

/// <summary>
/// What the game saves for the grown city, in a folder below that of the ordinary one: both worlds bear the same number, and give their
/// characters the same.
/// </summary>
public static class GrownFolder
{
    private static readonly string[] NotShared = ["realm", "grown", "log"];

    public static string In(string folder) => Path.Combine(folder, "grown");

    /// <summary>Begins with what both cities have shared until then: the account, the settings and the mail that was read.</summary>
    public static void Begin(string folder)
    {
        var own = In(folder);
        if (Directory.Exists(own))
            return;
        var made = own + ".new";
        Directory.CreateDirectory(made);
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(folder, file);
            if (NotShared.Any(one => name.StartsWith(one, StringComparison.Ordinal)))
                continue;
            var copy = Path.Combine(made, name);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        Directory.Move(made, own);
    }
}
