namespace Verdanth;

/// <summary>
/// Where the things of a tree stand, from what each needs first: one column to the right of all of these, and in the middle of the rows
/// that its own branches take.
/// </summary>
public sealed class TreeLayout
{
    private readonly Dictionary<string, (int Column, float Row)> _places = [];

    /// <summary>What is needed but not among the things counts as not needed.</summary>
    public TreeLayout(IReadOnlyList<(string Id, string[] Needs)> things)
    {
        var needs = things.ToDictionary(
            static one => one.Id,
            one => Array.FindAll(one.Needs, need => things.Any(other => other.Id == need))
        );
        var branches = things.ToLookup(one => needs[one.Id].FirstOrDefault(), static one => one.Id);
        foreach (var root in branches[null])
            Place(root);

        // Each thing hangs on the first one that it needs.
        float Place(string id)
        {
            List<float> rows = [.. branches[id].Select(Place)];
            if (rows.Count == 0)
                rows.Add(Rows++);
            var column = DepthOf(id, things.Count);
            Columns = Math.Max(Columns, column + 1);
            _places[id] = (column, (rows[0] + rows[^1]) / 2);
            return _places[id].Row;
        }

        // The bound ends a ring of needs.
        int DepthOf(string id, int bound) => bound == 0 ? 0 : needs[id].Select(need => DepthOf(need, bound - 1) + 1).DefaultIfEmpty().Max();
    }

    public int Columns { get; private set; }
    public int Rows { get; private set; }

    /// <summary>Null for what is not in the tree, and for what only a ring of needs leads to.</summary>
    public (int Column, float Row)? PlaceOf(string id) => _places.TryGetValue(id, out var place) ? place : null;
}
