namespace Verdanth;

/// <summary>
/// Finds the column and row of each item of a tree. An item is in the column after all items that it needs, and in the middle of the rows
/// of its branches.
/// </summary>
public sealed class TreeLayout
{
    private readonly Dictionary<string, (int Column, float Row)> _places = [];

    /// <summary>`things` are the items, each with the ids of those that it needs. An id that is not an item itself is ignored.</summary>
    public TreeLayout(IReadOnlyList<(string Id, string[] Needs)> things)
    {
        var needs = things.ToDictionary(
            static one => one.Id,
            one => Array.FindAll(one.Needs, need => things.Any(other => other.Id == need))
        );
        var branches = things.ToLookup(one => needs[one.Id].FirstOrDefault(), static one => one.Id);
        foreach (var root in branches[null])
            Place(root);

        // Places the branches of an item, then the item itself, and returns its row. An item is a branch of the first one that it needs.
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

        // Returns an item's column. `bound` stops the count when items need each other in a circle.
        int DepthOf(string id, int bound) => bound == 0 ? 0 : needs[id].Select(need => DepthOf(need, bound - 1) + 1).DefaultIfEmpty().Max();
    }

    public int Columns { get; private set; }
    public int Rows { get; private set; }

    /// <summary>
    /// Returns the item's column and row. Null when it is not in the tree, or can only be reached through items that need each other in a
    /// circle.
    /// </summary>
    public (int Column, float Row)? PlaceOf(string id) => _places.TryGetValue(id, out var place) ? place : null;
}
