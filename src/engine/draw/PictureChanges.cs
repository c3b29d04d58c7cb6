namespace Engine;

/// <summary>
/// Picks what a renderer in software must draw of a frame: everything that is seen in those areas of the screen that differ from the frame
/// before. Each of these areas is cleared and drawn whole, and the rest of the screen stays as it is.
/// </summary>
public sealed class PictureChanges
{
    /// <summary>Triangles, a part of `PictureChanges.Indices`, that are drawn within `Clip`. Without any, `Clip` is only cleared.</summary>
    public readonly record struct Part(int Call, DrawRun Run, Area Clip);

    private readonly DrawRuns _cutter = new();
    private readonly PictureTiles _tiles = new();
    private readonly List<(int Call, DrawRun Run, TileArea Reach)> _runs = [];
    private readonly List<TileArea> _areas = [];
    private readonly List<Part> _parts = [];
    private readonly GrowingRoom<int> _indices = new();
    private int _count;

    public List<Part> Parts => _parts;

    public ReadOnlySpan<int> Indices => _indices.All[.._count];

    /// <summary>Makes the next frame be drawn as a whole.</summary>
    public void Forget() => _tiles.Forget();

    public void Find(DrawList list, Color background)
    {
        _runs.Clear();
        _tiles.Begin(list, background);
        for (var call = 0; call < list.CallCount; call++)
            foreach (ref readonly var run in _cutter.Cut(list, list.Calls[call]))
            {
                run.NeedSize(list.Calls[call]);
                _runs.Add((call, run, _tiles.Add(list, list.Calls[call], run)));
            }
        _tiles.Compare(_areas);

        _parts.Clear();
        _count = 0;
        _indices.Begin(list.IndexCount);
        foreach (var area in _areas)
        {
            var pixels = area.Pixels(list.Size);
            if (!_tiles.IsHidden(area))
                _parts.Add(new Part(0, default, pixels));
            foreach (var (call, run, reach) in _runs)
            {
                if (reach.Intersect(area).Count == 0)
                    continue;
                var first = _count;
                Pick(list, run, area);
                if (_count > first)
                    Add(list, call, run with { FirstIndex = first, IndexCount = _count - first }, pixels);
            }
        }
    }

    private void Pick(DrawList list, in DrawRun run, TileArea area)
    {
        _indices.Reserve(_count + run.IndexCount);
        var from = list.Indices;
        var to = _indices.All;
        for (var i = run.FirstIndex; i < run.FirstIndex + run.IndexCount; i += 3)
        {
            if (!_tiles.Shows(i, area))
                continue;
            from.Slice(i, 3).CopyTo(to[_count..]);
            _count += 3;
        }
    }

    // Adds a run. It is joined with the last one if both are drawn in the same way.
    private void Add(DrawList list, int call, in DrawRun run, Area clip)
    {
        if (list.Calls[call].Clip is { } within)
            clip = clip.Intersect(within);
        var last = _parts.Count > 0 ? _parts[^1] : default;
        var isAlike =
            last.Run.IndexCount > 0
            && last.Clip == clip
            && (last.Run.Shading, last.Run.Copy) == (run.Shading, run.Copy)
            && ReferenceEquals(list.Calls[last.Call].Textures[last.Run.Slot], list.Calls[call].Textures[run.Slot]);
        if (isAlike)
            _parts[^1] = last with { Run = last.Run with { IndexCount = last.Run.IndexCount + run.IndexCount } };
        else
            _parts.Add(new Part(call, run, clip));
    }
}
