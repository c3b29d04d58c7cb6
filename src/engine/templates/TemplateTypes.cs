namespace Engine;

/// <summary>All classes that content files may name, of every assembly that has been started.</summary>
public static class TemplateTypes
{
    private sealed record Source(string Names, Func<int, TemplateType?> Entry);

    private readonly record struct Place(Source Source, int Number, string FullName);

    private static readonly Lock Gate = new();
    private static readonly List<Source> Sources = [];
    private static readonly Dictionary<string, List<Place>> ByName = [];
    private static readonly Dictionary<Place, TemplateType> Entries = [];
    private static readonly Dictionary<Type, TemplateType?> ByType = [];
    private static int _indexed;

    /// <summary>Called by generated code when an assembly starts: the classes' full names, and how to get the entry of each.</summary>
    public static void Add(string names, Func<int, TemplateType?> entry)
    {
        lock (Gate)
        {
            Sources.Add(new Source(names, entry));
            ByType.Clear();
        }
    }

    /// <summary>Finds a class by its name; a nested one also as `Outer.Inner`. Namespaces are only needed where two share a name.</summary>
    public static TemplateType? Named(string name, out string cause)
    {
        lock (Gate)
        {
            cause = "";
            var places = Find(name);
            if (places.Count == 1)
                return Entry(places[0]);
            cause =
                places.Count == 0
                    ? $"there is no class '{name}' that a content file can name"
                    : $"'{name}' may be {string.Join(" or ", places.Select(place => place.FullName))}: write one of them in full";
            return null;
        }
    }

    public static TemplateType? Of(Type type)
    {
        lock (Gate)
        {
            if (ByType.TryGetValue(type, out var known))
                return known;
            foreach (var place in Find((type.FullName ?? type.Name).Replace('+', '.')))
                if (Entry(place) is { } entry && entry.Type == type)
                    known = entry;
            ByType[type] = known;
            return known;
        }
    }

    /// <summary>Every listed class that can stand where this one is asked for.</summary>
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

    private static TemplateType Entry(Place place) =>
        Entries.TryGetValue(place, out var entry) ? entry : Entries[place] = place.Source.Entry(place.Number)!;

    private static List<Place> Find(string name)
    {
        for (; _indexed < Sources.Count; _indexed++)
        {
            var names = Sources[_indexed].Names.Split(' ');
            for (var i = 0; i < names.Length; i++)
            {
                var full = names[i].Replace('+', '.');
                var place = new Place(Sources[_indexed], i, full);
                Index(full, place);
                // From the outermost class on inwards: `Outer.Inner`, `Inner`.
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
