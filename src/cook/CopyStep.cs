/*
 * Mirrors one content folder into the step's output: files whose source is gone are deleted first,
 * then the bytes of each remaining one go to `Cooking.WriteIfNew`.
 */
namespace Cook;

/// <summary>Copies a folder that the game reads as it is.</summary>
public sealed class CopyStep(string folder) : ICookStep
{
    public string Name => folder;

    public void Run(Cooking cooking)
    {
        var output = cooking.OutputOf(this);
        var files = cooking.Files(folder);
        // Each output path is turned back into the content path it would come from, to see whether
        // that still exists.
        foreach (var old in Directory.GetFiles(output, "*", SearchOption.AllDirectories))
            if (!files.Contains(Path.Combine(cooking.Content, folder, Path.GetRelativePath(output, old))))
                File.Delete(old);
        foreach (var file in files)
            Cooking.WriteIfNew(
                Path.Combine(output, Path.GetRelativePath(Path.Combine(cooking.Content, folder), file)),
                File.ReadAllBytes(file)
            );
    }
}
