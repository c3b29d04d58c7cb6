using System.Security.Cryptography;
using System.Text;
using DataCenter;

namespace Cook;

/// <summary>
/// One run of the tool: the folders that it reads and writes, the faults that it has found, and which work is still up to date.
/// </summary>
public sealed class Cooking(string content, string output)
{
    private readonly List<Finding> _findings = [];

    /// <summary>The folder that people edit.</summary>
    public string Content { get; } = Path.GetFullPath(content);

    /// <summary>The folder that the game reads.</summary>
    public string Output { get; } = Path.GetFullPath(output);

    public IReadOnlyList<Finding> Findings => _findings;

    public void Report(Finding finding)
    {
        lock (_findings)
            _findings.Add(finding);
    }

    public void Report(string file, int line, int column, string cause) => Report(new Finding(file, line, column, cause));

    /// <summary>Returns the output folder of a step, and creates it when it is missing.</summary>
    public string OutputOf(ICookStep step) => Directory.CreateDirectory(Path.Combine(Output, step.Name)).FullName;

    /// <summary>Returns every file below a folder of the content, sorted by path; none when the folder is missing.</summary>
    public string[] Files(string folder, string pattern = "*")
    {
        var path = Path.Combine(Content, folder);
        if (!Directory.Exists(path))
            return [];

        var files = Directory.GetFiles(path, pattern, SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>
    /// Does the work, unless it succeeded before with the same inputs and the same build of the tool. `name` identifies a piece of the
    /// step, such as a sheet, an atlas or a sound.
    /// </summary>
    public void WhenChanged(ICookStep step, string name, IEnumerable<string> inputs, Action work)
    {
        var stamp = StampOf(step, name);
        var state = StateOf(inputs);
        if (File.Exists(stamp) && File.ReadAllText(stamp) == state)
            return;

        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        File.Delete(stamp);
        var before = _findings.Count;
        work();
        if (_findings.Count == before)
            File.WriteAllText(stamp, state);
    }

    /// <summary>Makes the next `WhenChanged` with this name do its work, even if no input has changed.</summary>
    public void Forget(ICookStep step, string name)
    {
        if (File.Exists(StampOf(step, name)))
            File.Delete(StampOf(step, name));
    }

    /// <summary>Writes a file under another name first and then renames it, so that a failed run never leaves half a file.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        File.WriteAllBytes(beside, bytes);
        File.Move(beside, path, overwrite: true);
    }

    /// <summary>Writes a file only if its content has changed, since a running game reloads each file that is written.</summary>
    public static void WriteIfNew(string path, ReadOnlySpan<byte> bytes)
    {
        if (!File.Exists(path) || !bytes.SequenceEqual(File.ReadAllBytes(path)))
            Write(path, bytes);
    }

    private string StampOf(ICookStep step, string name) => Path.Combine(Output, ".stamps", step.Name, name);

    /// <summary>
    /// Returns a hash of the file's content, by which changes are noticed. The time of writing would not do: it differs in every copy of
    /// the project.
    /// </summary>
    public static string Fingerprint(string file) =>
        File.Exists(file) ? Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file))) : "missing";

    // The module ids change whenever the tool is built from changed code, so that all work is done again.
    private string StateOf(IEnumerable<string> inputs)
    {
        var text = new StringBuilder();
        text.Append(typeof(Cooking).Module.ModuleVersionId).Append(typeof(Finding).Module.ModuleVersionId);
        foreach (var path in inputs)
            text.Append('\n').Append(Path.GetRelativePath(Content, path)).Append('|').Append(Fingerprint(path));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }
}
