/*
 * Keeps one line per sound in `lines`, which starts as the old list and ends as the new one. `Run`
 * goes through the descriptions in parallel, and `Make` turns a changed one into a sound file and
 * its line. Only when all are done does it drop sounds whose description is gone, look for ids
 * used twice and write the list, from which `IdsIn` later reads the ids.
 */
using System.Collections.Concurrent;
using System.Globalization;

namespace Cook.Sounds;

/// <summary>
/// Makes a sound file from each description below `content/sounds` that has changed, and lists all sounds for the game. When a description
/// has a fault, its last good file stays.
/// </summary>
public sealed class SoundStep : ICookStep
{
    public string Name => "sounds";

    /// <summary>Returns every id under which the game finds a sound.</summary>
    public static HashSet<string> IdsIn(string output)
    {
        var list = Path.Combine(output, "sounds", "list.txt");
        // The ids are the fourth field. `Make` writes the tab after the third even when that is
        // empty, so the index holds for sounds that don't repeat.
        return File.Exists(list) ? [.. File.ReadLines(list).SelectMany(static line => line.Split('\t')[3].Split(' '))] : [];
    }

    public void Run(Cooking cooking)
    {
        var output = cooking.OutputOf(this);
        var root = Path.Combine(cooking.Content, Name);
        var files = cooking.Files(Name, "*.xml");
        var list = Path.Combine(output, "list.txt");
        // Starting from the old lines keeps those of unchanged sounds, which aren't made again.
        // Several threads write here at once, hence the concurrent dictionary.
        var lines = new ConcurrentDictionary<string, string>(
            (File.Exists(list) ? File.ReadAllLines(list) : []).ToDictionary(line => line.Split('\t')[0])
        );

        Parallel.ForEach(
            files,
            file =>
            {
                var path = Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/');
                var made = Path.Combine(output, path + ".qoa");
                // An unchanged description isn't enough to skip the work: its line and its sound
                // file must both still be there.
                if (!lines.ContainsKey(path) || !File.Exists(made))
                    cooking.Forget(this, path);
                cooking.WhenChanged(
                    this,
                    path,
                    [file],
                    () =>
                    {
                        try
                        {
                            // `Make` reads the whole description before it saves, so a
                            // `SoundFault` from reading leaves both the old file and the old line
                            // in place.
                            lines[path] = Make(path, file, made);
                        }
                        catch (SoundFault fault)
                        {
                            cooking.Report(file, fault.Line, fault.Column, fault.Message);
                        }
                    }
                );
            }
        );

        // Built from the descriptions found, not from those made without a fault, so a faulty one
        // doesn't lose its last good sound.
        var known = files.Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/')).ToHashSet();
        foreach (var gone in lines.Keys.Except(known).ToArray())
        {
            lines.TryRemove(gone, out _);
            File.Delete(Path.Combine(output, gone + ".qoa"));
        }
        CheckNames(cooking, root, lines.Values);
        // Threads finish in any order; sorting gives the same bytes for the same sounds.
        Cooking.WriteIfNew(
            list,
            System.Text.Encoding.UTF8.GetBytes(string.Concat(lines.Values.Order(StringComparer.Ordinal).Select(line => line + "\n")))
        );
    }

    // Makes a sound's file, and returns its line of the list: path, length in seconds, `loop` if it repeats, and its ids.
    private static string Make(string path, string file, string made)
    {
        var score = SoundReader.Read(file);
        var played = new Performance(score);
        SoundFile.Save(played, made);
        // The first id is the file's name without its folder: `night/owl` with the name `hoot`
        // gets `owl hoot`. Equal file names in two folders therefore clash in `CheckNames`.
        var names = string.Join(' ', [Path.GetFileName(path), .. score.Names]);
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{path}\t{played.Seconds:0.####}\t{(score.LoopSeconds > 0 ? "loop" : "")}\t{names}"
        );
    }

    private static void CheckNames(Cooking cooking, string root, IEnumerable<string> lines)
    {
        foreach (
            var twice in lines
                .Select(line => line.Split('\t'))
                .SelectMany(line => line[3].Split(' ').Select(name => (Name: name, Path: line[0])))
                .GroupBy(one => one.Name)
                .Where(group => group.Count() > 1)
        )
            cooking.Report(Path.Combine(root, twice.Last().Path + ".xml"), 1, 1, $"the id '{twice.Key}' is taken by {twice.First().Path}");
    }
}
