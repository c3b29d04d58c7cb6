using Engine;

namespace Cook.Sprites;

/// <summary>
/// Makes one atlas, or several, from each folder directly below `content/sprites`. A folder's atlases are made again only when a file that
/// they use has changed, which may lie in another folder. If there is a fault in any of these files, the last good atlases stay.
/// </summary>
public sealed class SpriteStep : ICookStep
{
    // Stored beside the atlases. A new build of the tool, or a new format of atlases, makes all of them outdated.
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
        // Packing an atlas keeps only one thread busy, so several folders are cooked at the same time. They are at most three, since their
        // pages need much memory.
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

    // Returns the atlas files that the folder made last time.
    private static string[] AtlasesOf(string[] state) => state.Length > 2 ? state[2].Split('|') : [];

    // True when no file of the folder's atlases has changed. The names of all files in the folder are compared too, which shows new
    // drawings.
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
