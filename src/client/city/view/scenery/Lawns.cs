using Engine;

namespace Verdanth;

/// <summary>In a rich town, whatever is neither built on nor paved is a lawn within kerbs. It lies on the ground that stands still, below all else.</summary>
public sealed class Lawns : Component
{
    // Below the streets.
    private const int Order = -58;
    private const int BedOrder = -57;

    // A lawn of so many cells a side has beds of one kind, on three cells in four. Every third lawn is left open, for people to rest.
    private const int LawnSize = 4;
    private const int OpenLawns = 3;

    // Drawings of flower beds. In the middle of some lawns birds have their basin.
    private static readonly int[] Beds = [1, 3, 2, 4];
    private const int Basin = 5;

    private readonly Dictionary<(int X, int Y), (WorldSprite Sprite, int Mask)> _cells = [];

    public void Clear()
    {
        foreach (var (sprite, _) in _cells.Values)
            sprite.Owner.Destroy();
        _cells.Clear();
    }

    /// <summary>Lays them on all such cells within that distance from the middle.</summary>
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
            // As for roads: the sum of where it goes on.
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
        var sprite = SceneObject.Detached("Lawn").Add(new WorldSprite { SortingOrder = Order });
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
        // Places are counted from beyond the city's edge.
        const int edge = 25 * LawnSize;
        var (column, row) = ((x + edge) / LawnSize, (y + edge) / LawnSize);
        if ((column + row) % OpenLawns == 0 || (x + 2 * y) % LawnSize == 0)
            return null;
        var isMiddle = (x + edge) % LawnSize == 1 && (y + edge) % LawnSize == 2;
        return isMiddle ? Basin : Beds[(column * 2 + row) % Beds.Length];
    }
}
