namespace Engine;

/// <summary>
/// The 32 named layers by which cameras and searches of `Areas` choose objects. The first use of a name takes the next free layer.
/// </summary>
public static class Layers
{
    private static readonly List<string> Names = ["Default"];

    public static int Named(string name)
    {
        lock (Names)
        {
            var index = Names.IndexOf(name);
            if (index >= 0)
                return index;
            if (Names.Count == 32)
                throw new InvalidOperationException($"No layer is left for {name}");
            Names.Add(name);
            return Names.Count - 1;
        }
    }

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Named(name);
        return mask;
    }
}
