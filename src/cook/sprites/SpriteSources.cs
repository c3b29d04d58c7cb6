using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Cook.Sprites;

/// <summary>
/// Reads the files that one atlas is made of. Each is parsed once, and all are remembered, since a change to any of them makes the atlas
/// outdated.
/// </summary>
public sealed class SpriteSources(string root)
{
    private readonly ConcurrentDictionary<string, Lazy<XElement?>> _files = new();
    private readonly ConcurrentDictionary<string, Dictionary<string, XElement>> _ids = new();

    private readonly ConcurrentDictionary<string, WholeFigure> _wholes = new();

    private readonly ConcurrentDictionary<string, string> _states = new();

    /// <summary>Every file that was asked for, missing ones included, with its fingerprint from just before it was read.</summary>
    public IReadOnlyDictionary<string, string> Read => _states;

    public XElement? Find(string file) =>
        _files
            .GetOrAdd(
                Path.GetFullPath(file),
                path =>
                    new(() =>
                    {
                        _states[path] = Cooking.Fingerprint(path);
                        return Load(path);
                    })
            )
            .Value;

    /// <summary>
    /// Returns the figure that a layer belongs to, with all its layers. These all get the same object, so that it is painted only once.
    /// </summary>
    public WholeFigure FindWhole(string file, Variables variables) =>
        _wholes.GetOrAdd($"{file}|{variables.Values}", _ => new(() => SvgComposer.Compose(this, file, variables)));

    /// <summary>
    /// Returns the file that `reference` means inside `from`. It is relative to `from`, or to the folder of all sprites when it begins with
    /// a slash.
    /// </summary>
    public string Resolve(string from, string reference) =>
        Path.GetFullPath(
            reference.StartsWith('/') ? Path.Combine(root, reference[1..]) : Path.Combine(Path.GetDirectoryName(from)!, reference)
        );

    public XElement? FindId(string file, string id) =>
        _ids.GetOrAdd(
                file,
                path =>
                    (Find(path)?.DescendantsAndSelf() ?? [])
                        .Where(element => element.Attribute("id") is not null)
                        .DistinctBy(element => element.Attribute("id")!.Value)
                        .ToDictionary(element => element.Attribute("id")!.Value)
            )
            .GetValueOrDefault(id);

    private static XElement? Load(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            using var reader = XmlReader.Create(path, new() { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null });
            return XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException problem)
        {
            // The parser's message ends with the line and the position, but the fault already names the line.
            throw new SpriteFault(path, problem.LineNumber, problem.Message.Split(" Line ")[0]);
        }
    }
}
