namespace NetworkMessage;

/// <summary>
/// The folder for all that the game saves when it runs with `--grown`, which begins with a fully built city. It lies in the usual folder,
/// apart from the files of the ordinary city, since both worlds and their accounts have the same numbers.
/// </summary>
public static class GrownFolder
{
    private static readonly string[] NotCopied = ["realm", "grown", "log"];

    public static string In(string folder) => Path.Combine(folder, "grown");

    /// <summary>
    /// Creates the grown city's folder (`--grown`) inside `folder` when it is missing, and copies all files of `folder` into it except
    /// worlds and logs.
    /// </summary>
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
            if (NotCopied.Any(one => name.StartsWith(one, StringComparison.Ordinal)))
                continue;
            var copy = Path.Combine(made, name);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        Directory.Move(made, own);
    }
}
