using System.Collections.Concurrent;

namespace Engine;

/// <summary>All classes that content files can name, of every assembly that was started.</summary>
public static class TemplateTypes
{
    // The classes of one assembly. The entry of each is made when it is first asked for.
    private sealed class Source(string[] names, Func<int, TemplateType?> entry)
    {
        private readonly TemplateType?[] _entries = new TemplateType?[names.Length];

        public string[] Names => names;

        public TemplateType Entry(int number) => _entries[number] ??= entry(number)!;
    }

    private readonly record struct Place(Source Source, int Number, string FullName);

    private static readonly Lock Gate = new();
    private static readonly List<Source> Sources = [];
    private static readonly Dictionary<string, List<Place>> ByName = [];
    private static int _indexed;

    // The results of earlier searches. Several threads read templates at the same time, and none should wait for another.
    private static readonly ConcurrentDictionary<string, TemplateType> KnownNames = [];
    private static readonly ConcurrentDictionary<Type, TemplateType?> ByType = [];

    /// <summary>
    /// Adds an assembly's classes: their full names, and a function that makes the entry of each. Generated code calls it when the assembly
    /// starts.
    /// </summary>
    public static void Add(string names, Func<int, TemplateType?> entry)
    {
        lock (Gate)
        {
            Sources.Add(new Source(names.Split(' '), entry));
            KnownNames.Clear();
            ByType.Clear();
        }
    }

    /// <summary>
    /// Finds a class by its name; a nested one also by `Outer.Inner`. The namespace is only needed where two classes share a name. When it
    /// returns null, `cause` says why.
    /// </summary>
    public static TemplateType? Named(string name, out string cause)
    {
        cause = "";
        if (KnownNames.TryGetValue(name, out var known))
            return known;
        lock (Gate)
        {
            var places = Find(name);
            if (places.Count == 1)
                return KnownNames[name] = Entry(places[0]);
            cause =
                places.Count == 0
                    ? $"there is no class '{name}' that a content file can name"
                    : $"'{name}' may be {string.Join(" or ", places.Select(place => place.FullName))}: write one of them in full";
            return null;
        }
    }

    public static TemplateType? Of(Type type)
    {
        if (ByType.TryGetValue(type, out var known))
            return known;
        lock (Gate)
        {
            foreach (var place in Find((type.FullName ?? type.Name).Replace('+', '.')))
                if (Entry(place) is { } entry && entry.Type == type)
                    known = entry;
            ByType[type] = known;
            return known;
        }
    }

    /// <summary>Returns all classes that content files can name and that can be assigned to this type.</summary>
    public static IEnumerable<TemplateType> Fitting(Type type)
    {
        lock (Gate)
        {
            Find("");
            return
            [
                .. ByName.Values.SelectMany(places => places).Distinct().Select(Entry).Where(entry => type.IsAssignableFrom(entry.Type)),
            ];
        }
    }

    private static TemplateType Entry(Place place) => place.Source.Entry(place.Number);

    private static List<Place> Find(string name)
    {
        for (; _indexed < Sources.Count; _indexed++)
        {
            var names = Sources[_indexed].Names;
            for (var i = 0; i < names.Length; i++)
            {
                var full = names[i].Replace('+', '.');
                var place = new Place(Sources[_indexed], i, full);
                Index(full, place);
                // A nested class can be found by each of its names: `Outer.Inner` and `Inner`.
                var from = names[i].LastIndexOf('.') + 1;
                while (true)
                {
                    Index(full[from..], place);
                    var inner = names[i].IndexOf('+', from);
                    if (inner < 0)
                        break;
                    from = inner + 1;
                }
            }
        }
        return ByName.GetValueOrDefault(name) ?? [];
    }

    private static void Index(string name, Place place)
    {
        if (!ByName.TryGetValue(name, out var places))
            ByName[name] = places = [];
        if (!places.Contains(place))
            places.Add(place);
    }
}
