using Engine;

namespace Cook.Sprites;

/// <summary>
/// Sprites: one atlas, or several, for each folder directly below `content/sprites`. They are drawn anew only when one of the
/// files it was made of has changed; with a fault in any of them the last good one stays.
/// </summary>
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
            ? Directory
                .GetDirectories(root)
                .Where(folder => Path.GetFileName(folder)[0] is not ('_' or '.'))
                .Order(StringComparer.Ordinal)
                .ToArray()
            : [];
        foreach (var old in Directory.GetFiles(output, "*.state"))
            if (!folders.Any(folder => Path.GetFileName(folder) == Path.GetFileNameWithoutExtension(old)))
            {
                foreach (var atlas in AtlasesOf(File.ReadAllLines(old)))
                    File.Delete(Path.Combine(output, atlas));
                File.Delete(old);
            }
        // One atlas is packed and pressed by a single thread while others are painted. Two or three at a time, for their pages take room.
        Parallel.ForEach(folders, new ParallelOptions { MaxDegreeOfParallelism = 3 }, folder => Cook(cooking, root, folder, output));
    }

    private static void Cook(Cooking cooking, string root, string folder, string output)
    {
        var stateFile = Path.Combine(output, Path.GetFileName(folder) + ".state");
        var state = File.Exists(stateFile) ? File.ReadAllLines(stateFile) : [];
        if (IsCurrent(state, root, folder) && AtlasesOf(state).All(atlas => File.Exists(Path.Combine(output, atlas))))
            return;
        var cook = new AtlasCook(root, folder);
        var drawings = DrawingsIn(root, folder);
        try
        {
            var made = cook.Cook();
            File.Delete(stateFile);
            foreach (var (name, content) in made)
                Cooking.Write(Path.Combine(output, name + ".atlas"), content);
            var atlases = made.Select(atlas => atlas.Name + ".atlas").ToArray();
            foreach (var old in AtlasesOf(state).Except(atlases))
                File.Delete(Path.Combine(output, old));
            File.WriteAllLines(
                stateFile,
                [
                    Version,
                    drawings,
                    string.Join('|', atlases),
                    .. cook.Read.Select(file => $"{Path.GetRelativePath(root, file.Key)}|{file.Value}"),
                ]
            );
        }
        catch (Exception problem) when (problem is SpriteFault or AggregateException)
        {
            foreach (var finding in SpriteFault.FindingsOf(problem))
                cooking.Report(finding);
        }
    }

    // The atlas files that the folder made last.
    private static string[] AtlasesOf(string[] state) => state.Length > 2 ? state[2].Split('|') : [];

    // The folder's own files stand on a line of their own: a new drawing was never read.
    private static bool IsCurrent(string[] state, string root, string folder) =>
        state.Length > 2
        && state[0] == Version
        && state[1] == DrawingsIn(root, folder)
        && state.Skip(3).Select(line => line.Split('|')).All(file => Cooking.Fingerprint(Path.Combine(root, file[0])) == file[1]);

    private static string DrawingsIn(string root, string folder) =>
        string.Join(
            '|',
            Directory
                .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(root, file))
                .Order(StringComparer.Ordinal)
        );
}
