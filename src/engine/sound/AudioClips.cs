/*
 * Keeps the same clips in two indexes: the one by path outlives each `Read`, so voices that hold a
 * clip see its new values, while the one by name is rebuilt for `Find`.
 */
using System.Globalization;

namespace Engine;

/// <summary>All cooked sounds, from the list that `cook` writes into their folder.</summary>
internal sealed class AudioClips
{
    public const string Folder = "sounds";

    private readonly Dictionary<string, AudioClip> _byName = [],
        _byPath = [];

    public IReadOnlyCollection<AudioClip> All => _byPath.Values;

    public AudioClip? Find(string? name) => name is null ? null : _byName.GetValueOrDefault(name);

    /// <summary>Reads the list of sounds. Clips that exist already are changed in place.</summary>
    public void Read(string content)
    {
        var list = Path.Combine(content, Folder, "list.txt");
        _byName.Clear();
        if (!File.Exists(list))
            return;
        foreach (var line in File.ReadLines(list))
        {
            // A line without exactly four fields between tabs is skipped.
            if (line.Split('\t') is not [var path, var seconds, var loops, var names])
                continue;
            if (!_byPath.TryGetValue(path, out var clip))
                _byPath.Add(path, clip = new AudioClip(path));
            // A length that can't be parsed counts as 0, so a voice of a clip that doesn't repeat
            // ends at its first `Advance`.
            clip.Seconds = double.TryParse(seconds, CultureInfo.InvariantCulture, out var length) ? length : 0;
            clip.Loops = loops.Length > 0;
            clip.Names = names.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // If two clips share a name, the one listed first keeps it.
            foreach (var name in clip.Names)
                _byName.TryAdd(name, clip);
        }
    }
}
