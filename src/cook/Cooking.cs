using System.Security.Cryptography;
using System.Text;
using DataCenter;

namespace Cook;

/// <summary>One run of the tool: where content comes from and goes to, what was found wrong, and what need not be done again.</summary>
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
        {
            _findings.Add(finding);
        }
    }

    public void Report(string file, int line, int column, string cause) => Report(new Finding(file, line, column, cause));

    /// <summary>The output folder of a step, created when it is missing.</summary>
    public string OutputOf(ICookStep step) => Directory.CreateDirectory(Path.Combine(Output, step.Name)).FullName;

    /// <summary>Every file below a folder of the content, in a fixed order; none when the folder is missing.</summary>
    public string[] Files(string folder, string pattern = "*")
    {
        var path = Path.Combine(Content, folder);
        if (!Directory.Exists(path))
        {
            return [];
        }

        var files = Directory.GetFiles(path, pattern, SearchOption.AllDirectories);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>
    /// Runs the work unless it went well before with these very inputs and this very tool.
    /// `name` tells apart the pieces of one step: one for each sheet, atlas or sound.
    /// </summary>
    public void WhenChanged(ICookStep step, string name, IEnumerable<string> inputs, Action work)
    {
        var stamp = StampOf(step, name);
        var state = StateOf(inputs);
        if (File.Exists(stamp) && File.ReadAllText(stamp) == state)
        {
            return;
        }

        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        File.Delete(stamp);
        var before = _findings.Count;
        work();
        if (_findings.Count == before)
        {
            File.WriteAllText(stamp, state);
        }
    }

    /// <summary>Makes the next `WhenChanged` of that name do its work.</summary>
    public void Forget(ICookStep step, string name)
    {
        if (File.Exists(StampOf(step, name)))
            File.Delete(StampOf(step, name));
    }

    /// <summary>Replaces a file in one go, so that a failed run never leaves half of it.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        File.WriteAllBytes(beside, bytes);
        File.Move(beside, path, overwrite: true);
    }

    /// <summary>Leaves a file alone that is the same already: a running game then sees only what has changed.</summary>
    public static void WriteIfNew(string path, ReadOnlySpan<byte> bytes)
    {
        if (!File.Exists(path) || !bytes.SequenceEqual(File.ReadAllBytes(path)))
        {
            Write(path, bytes);
        }
    }

    private string StampOf(ICookStep step, string name) => Path.Combine(Output, ".stamps", step.Name, name);

    /// <summary>What tells an edited file from the one before. A copy of the tree has the same files, whenever they were written.</summary>
    public static string Fingerprint(string file) =>
        File.Exists(file) ? Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file))) : "missing";

    // The module ids change with the tool's own code.
    private string StateOf(IEnumerable<string> inputs)
    {
        var text = new StringBuilder();
        text.Append(typeof(Cooking).Module.ModuleVersionId).Append(typeof(Finding).Module.ModuleVersionId);
        foreach (var path in inputs)
            text.Append('\n').Append(Path.GetRelativePath(Content, path)).Append('|').Append(Fingerprint(path));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }
}
