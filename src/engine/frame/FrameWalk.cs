namespace Engine;

/// <summary>
/// Calls one frame hook of all components that have it, in their order. A component that is switched on meanwhile waits for the next frame;
/// one that is switched off is left out.
/// </summary>
internal sealed class FrameWalk(Action<Component> hook, bool once = false)
{
    private readonly record struct Entry(Component Component, int Stamp)
    {
        public bool IsCurrent => Component.Activated && Component.FrameStamp == Stamp;
    }

    private static readonly Comparison<Entry> ByOrder = static (a, b) =>
        a.Component.Kind.Order != b.Component.Kind.Order
            ? a.Component.Kind.Order.CompareTo(b.Component.Kind.Order)
            : a.Component.Id.CompareTo(b.Component.Id);

    private List<Entry> _entries = [],
        _spare = [];
    private readonly List<Entry> _joining = [];
    private int _left;

    public void Join(Component component) => _joining.Add(new Entry(component, component.FrameStamp));

    public void Leave() => _left++;

    public void Run()
    {
        if (_joining.Count > 0 || _left > 0)
            Merge();
        // A hook may switch other components on or off, but only `Merge` changes the list.
        for (var i = 0; i < _entries.Count; i++)
        {
            var entry = _entries[i];
            if (!entry.IsCurrent)
                continue;
            try
            {
                hook(entry.Component);
            }
            catch (Exception e)
            {
                Log.Failure(entry.Component, e);
            }
        }
        if (once)
            _entries.Clear();
    }

    private void Merge()
    {
        _joining.RemoveAll(static entry => !entry.IsCurrent);
        _joining.Sort(ByOrder);
        _spare.Clear();
        var next = 0;
        foreach (var entry in _entries)
        {
            if (!entry.IsCurrent)
                continue;
            while (next < _joining.Count && ByOrder(_joining[next], entry) < 0)
                _spare.Add(_joining[next++]);
            _spare.Add(entry);
        }
        while (next < _joining.Count)
            _spare.Add(_joining[next++]);
        (_entries, _spare) = (_spare, _entries);
        _joining.Clear();
        _left = 0;
    }
}
