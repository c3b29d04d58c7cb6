using Engine;

namespace Cook.Sprites;

/// Sprites: one atlas for each folder directly below `content/sprites`. An atlas is drawn anew only when one of the
/// files it was made of has changed; with a fault in any of them the last good one stays.
public sealed class SpriteStep : ICookStep
{
    // A new version of the cook or of the file draws everything anew.
    private static readonly string Version = $"{typeof(SpriteStep).Module.ModuleVersionId} {AtlasFile.Version}";

    public string Name => "atlas";

    public void Run(Cooking cooking)
    {
        var output = cooking.OutputOf(this);
        var root = Path.Combine(cooking.Content, "sprites");
        var folders = Directory.Exists(root)
            ? Directory.GetDirectories(root).Where(folder => Path.GetFileName(folder)[0] is not ('_' or '.')).Order(StringComparer.Ordinal).ToArray()
            : [];
        foreach (var old in Directory.GetFiles(output))
            if (!folders.Any(folder => Path.GetFileName(folder) == Path.GetFileNameWithoutExtension(old)))
                File.Delete(old);
        foreach (var folder in folders)
            Cook(cooking, root, folder, Path.Combine(output, Path.GetFileName(folder)));
    }

    private static void Cook(Cooking cooking, string root, string folder, string target)
    {
        var (atlasFile, stateFile) = (target + ".atlas", target + ".state");
        if (File.Exists(atlasFile) && File.Exists(stateFile) && IsCurrent(File.ReadAllLines(stateFile), folder))
            return;
        var atlas = new AtlasCook(root, folder);
        var drawings = FilesIn(folder).Order(StringComparer.Ordinal).ToArray();
        try
        {
            var content = atlas.Cook();
            File.Delete(stateFile);
            Cooking.Write(atlasFile, content);
            File.WriteAllLines(stateFile, [Version, string.Join('|', drawings), .. atlas.Read.Select(file => $"{file.Key}|{file.Value}")]);
        }
        catch (Exception problem) when (problem is SpriteFault or AggregateException)
        {
            foreach (var finding in SpriteFault.FindingsOf(problem))
                cooking.Report(finding);
        }
    }

    // The folder's own files stand on a line of their own: a new drawing was never read.
    private static bool IsCurrent(string[] state, string folder) =>
        state.Length > 1 && state[0] == Version
        && state[1] == string.Join('|', FilesIn(folder).Order(StringComparer.Ordinal))
        && state.Skip(2).Select(line => line.Split('|')).All(file => SpriteSources.StateOf(file[0]) == file[1]);

    private static IEnumerable<string> FilesIn(string folder) => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories);
}
