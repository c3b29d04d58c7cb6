namespace Verdanth;

/// <summary>The lawns of a rich town, with kerbs around them, on all cells that are neither built on nor paved.</summary>
public sealed class Lawns : Component
{
    // Sorting orders, which are below that of the streets.
    private const int LawnOrder = -58;
    private const int BedOrder = -57;

    // Side of a lawn in cells. All flower beds of a lawn are of one kind.
    private const int LawnSize = 4;

    // One in this many lawns has no flower beds, so that people can rest there.
    private const int LawnsPerOpenOne = 3;

    // Numbers of the drawings of flower beds.
    private static readonly int[] Beds = [1, 3, 2, 4];

    // Number of the drawing of a basin for birds, which stands in the middle of some lawns.
    private const int Basin = 5;

    private readonly Dictionary<(int X, int Y), (WorldSprite Sprite, int Mask)> _cells = [];

    public void Clear()
    {
        foreach (var (sprite, _) in _cells.Values)
            sprite.Owner.Destroy();
        _cells.Clear();
    }

    /// <summary>Lays lawns on all cells for which `isLawn` is true, up to `half` cells from the city's middle.</summary>
    public void Lay(int half, Func<int, int, bool> isLawn)
    {
        for (var x = -half; x < half; x++)
        for (var y = -half; y < half; y++)
        {
            if (!IsLawn(x, y))
            {
                if (_cells.Remove((x, y), out var gone))
                    gone.Sprite.Owner.Destroy();
                continue;
            }
            // Sum of the sides on which the lawn goes on (1, 2, 4 and 8). The drawing is named after it.
            var mask = (IsLawn(x + 1, y) ? 1 : 0) + (IsLawn(x - 1, y) ? 2 : 0) + (IsLawn(x, y + 1) ? 4 : 0) + (IsLawn(x, y - 1) ? 8 : 0);
            if (_cells.TryGetValue((x, y), out var old) && old.Mask == mask)
                continue;
            var sprite = old.Sprite ?? Add(x, y);
            sprite.Sprite = Assets.Get<Sprite>($"city/green-{mask}").EndWith(sprite.Life).Value;
            _cells[(x, y)] = (sprite, mask);
        }

        bool IsLawn(int x, int y) => Math.Min(x, y) >= -half && Math.Max(x, y) < half && isLawn(x, y);
    }

    private WorldSprite Add(int x, int y)
    {
        var sprite = SceneObject.Detached("Lawn").Add(new WorldSprite { SortingOrder = LawnOrder });
        sprite.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(x + 0.5f, y + 0.5f);
        sprite.Owner.Place(Owner);
        if (BedAt(x, y) is not { } kind)
            return sprite;
        var bed = SceneObject.Detached("Bed").Add(new WorldSprite { SortingOrder = BedOrder });
        bed.Sprite = Assets.Get<Sprite>($"city/bed-{kind}").EndWith(bed.Life).Value;
        bed.Owner.Place(sprite.Owner);
        return sprite;
    }

    private static int? BedAt(int x, int y)
    {
        // Added to a cell's x and y, so that neither is negative.
        const int edge = 25 * LawnSize;
        var (column, row) = ((x + edge) / LawnSize, (y + edge) / LawnSize);
        if ((column + row) % LawnsPerOpenOne == 0 || (x + 2 * y) % LawnSize == 0)
            return null;
        var isMiddle = (x + edge) % LawnSize == 1 && (y + edge) % LawnSize == 2;
        return isMiddle ? Basin : Beds[(column * 2 + row) % Beds.Length];
    }
}
