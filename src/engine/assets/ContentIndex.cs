using System.Xml;

namespace Engine;

/// <summary>
/// Lists the files of templates, scenes and settings with their addresses and labels. `cook` writes the list into the content folder; where
/// it is missing, all files are looked through.
/// </summary>
public sealed class ContentIndex
{
    private const string FileName = "index.txt";

    /// <summary>The content folders whose files are listed.</summary>
    public static readonly IReadOnlyList<string> Folders = ["builtin", "scenes", "settings", "templates"];

    public sealed record Entry(string Folder, string Address, string Path, string[] Labels);

    private readonly Dictionary<(string Folder, string Address), Entry> _byAddress = [];
    private readonly List<Entry> _entries = [];

    public IReadOnlyList<Entry> Entries => _entries;

    /// <summary>Returns the entry with that address, file name or path; null when there is none.</summary>
    public Entry? Find(string folder, string address) =>
        _byAddress.GetValueOrDefault(
            (
                folder,
                address.StartsWith(folder, StringComparison.Ordinal) && address.Length > folder.Length && address[folder.Length] == '/'
                    ? address[(folder.Length + 1)..]
                    : address
            )
        );

    /// <summary>Returns the addresses of all entries that bear the label, or lie in the folder of that name.</summary>
    public IEnumerable<string> Labelled(string label) =>
        _entries.Where(entry => entry.Folder == label || entry.Labels.Contains(label)).Select(entry => entry.Address);

    public static ContentIndex Open(string content)
    {
        var index = new ContentIndex();
        var file = Path.Combine(content, FileName);
        if (!File.Exists(file))
            return Scan(content, fault => Log.Error(fault.ToString()));
        foreach (var line in File.ReadLines(file))
            if (line.Split('\t') is [var folder, var address, var path, var labels])
                index.Add(new Entry(folder, address, path, labels.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        return index;
    }

    /// <summary>
    /// Makes the index from the first element of every file. `fault` is told of unreadable files, and of two files in a folder with the
    /// same address.
    /// </summary>
    public static ContentIndex Scan(string content, Action<ContentFault> fault)
    {
        var index = new ContentIndex();
        foreach (var folder in Folders)
        {
            var root = Path.Combine(content, folder);
            if (!Directory.Exists(root))
                continue;
            foreach (var file in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                try
                {
                    using var stream = File.OpenRead(file);
                    using var reader = XmlReader.Create(stream);
                    reader.MoveToContent();
                    var address = reader.GetAttribute("address") ?? Path.GetFileNameWithoutExtension(file);
                    var labels = reader.GetAttribute("labels")?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
                    if (index.Find(folder, address) is { } other)
                        fault(new ContentFault(file, 1, 1, $"'{address}' is taken by {other.Path}"));
                    index.Add(new Entry(folder, address, Path.GetRelativePath(content, file).Replace('\\', '/'), labels));
                }
                catch (XmlException e)
                {
                    fault(new ContentFault(file, e.LineNumber, e.LinePosition, e.Message));
                }
            }
        }
        return index;
    }

    /// <summary>Returns the text of the index file, with the `wanted` entries only.</summary>
    public string ToText(Func<Entry, bool> wanted) =>
        string.Concat(
            _entries.Where(wanted).Select(entry => $"{entry.Folder}\t{entry.Address}\t{entry.Path}\t{string.Join(' ', entry.Labels)}\n")
        );

    public static string PathIn(string content) => Path.Combine(content, FileName);

    private void Add(Entry entry)
    {
        _entries.Add(entry);
        _byAddress.TryAdd((entry.Folder, entry.Address), entry);
        _byAddress.TryAdd((entry.Folder, entry.Path[(entry.Folder.Length + 1)..^4]), entry);
    }
}
