using Engine;

namespace Verdanth;

/// <summary>In a rich town, whatever is neither built on nor paved is a lawn within kerbs. It lies on the ground that stands still, below all else.</summary>
public sealed class Lawns : Component
{
    // Below the streets.
    private const int Order = -58,
        BedOrder = -57;

    // Drawings of flower beds. One is laid on three cells in four, and those near each other are alike.
    private const int Beds = 6,
        BedsAlike = 4;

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
        if ((x + 2 * y) % 4 != 0)
            AddBed(sprite.Owner, x, y);
        return sprite;
    }

    private static void AddBed(SceneObject lawn, int x, int y)
    {
        var (column, row) = ((int)MathF.Floor(x / (float)BedsAlike), (int)MathF.Floor(y / (float)BedsAlike));
        var bed = SceneObject.Detached("Bed").Add(new WorldSprite { SortingOrder = BedOrder });
        var kind = 1 + ((column * 2 + row * 3) % Beds + Beds) % Beds;
        bed.Sprite = Assets.Get<Sprite>($"city/bed-{kind}").EndWith(bed.Life).Value;
        bed.Owner.Place(lawn);
    }
}
