using System.Numerics;

namespace Verdanth;

/// <summary>
/// Makes walls, gates, cottages and other buildings transparent while they hide the building that the player has selected or is placing.
/// </summary>
public sealed class SeeThrough : Component
{
    private const float LeastAlpha = 0.35f;
    private const double FadeSeconds = 0.2;

    // Fraction of a drawing's width and height that can hide something. The rest, such as a chimney or an edge of grass, does not.
    private const float HidingPart = 0.72f;

    // Map units. Whatever is lower, such as people and flowers, hides nothing.
    private const float LeastHeight = 0.5f;

    // Pieces of wall are neighbours when their middles are no more than this many map units apart.
    private const float NeighbourDistance = 1.2f;

    // Neighbouring pieces of wall are at least this many map units apart from left to right.
    private const float LeastSideDistance = 0.1f;

    private readonly Dictionary<Component, float> _solidity = [];
    private readonly HashSet<Component> _hiding = [];
    private readonly List<WorldSprite> _softened = [];
    private (VillageObject? Selected, Vector2 Place) _seen;
    private Village? _village;

    /// <summary>What a drawing covers on the screen, in map units. `Foot` is the middle of the ground that it stands on.</summary>
    private readonly record struct Outline(Vector2 Foot, float HalfWidth, float Height)
    {
        private float Top => Foot.Y + Height;

        public bool Hides(Outline other) =>
            Height > LeastHeight
            && Foot.Y < other.Foot.Y
            && (Foot.Y + Height * HidingPart > other.Foot.Y || Top > other.Top)
            && MathF.Abs(Foot.X - other.Foot.X) < (HalfWidth + other.HalfWidth) * HidingPart;
    }

    protected override void OnActivated() => _village = FindAbove<Village>();

    protected override void OnFrame()
    {
        var selected = _village?.Tiler.SelectedVillageObject is { IsInvisible: false } one ? one : null;
        var seen = (selected, selected?.GetWorldPosition() ?? default);
        if (seen != _seen)
        {
            _seen = seen;
            FindHiding();
        }
        if (_solidity.Count > 0)
            Fade();
    }

    private void FindHiding()
    {
        _hiding.Clear();
        if (_seen.Selected is not { Visual: { } visual } selected || _village is not { } village)
            return;
        var outline = OutlineOf(selected, visual);
        foreach (var one in village.Tiler.GetVillageObjects<Building>())
            if (one != selected && one.Visual.OrNull() is { } other && OutlineOf(one, other).Hides(outline))
                _hiding.Add(other);
        // Yards, and the homes among them, are left out: they leave the cells right in front of a building free, and fade by themselves
        // while something is placed.
        foreach (var sprite in Owner.FindAllBelow<WorldSprite>())
            if (sprite is { SortingOrder: 0, Glows: false } && OutlineOf(sprite).Hides(outline) && sprite.FindAbove<Yards>() is null)
                _hiding.Add(sprite);
        foreach (var one in _hiding)
            _solidity.TryAdd(one, 1);
    }

    private static Outline OutlineOf(VillageObject one, BuildingVisual visual) => new(one.GetWorldPosition(), one.Size / 2f, visual.Height);

    // Measures the left half of the drawing, since the shadow falls to the right.
    private static Outline OutlineOf(WorldSprite sprite)
    {
        if (sprite.Sprite is not { } drawing)
            return default;
        var pivot = drawing.Pivot * drawing.Size;
        return new(
            MathUtil.SwizzleXY(sprite.Owner.Position),
            (pivot.X - drawing.Drawn.Min.X) / WorldSprite.PointsToUnit,
            (drawing.Drawn.Top - pivot.Y) / WorldSprite.PointsToUnit
        );
    }

    private void Fade()
    {
        var hasChanged = false;
        var step = (float)(GameClock.Delta / FadeSeconds) * (1 - LeastAlpha);
        foreach (var (one, solidity) in _solidity)
        {
            var wanted = _hiding.Contains(one) ? LeastAlpha : 1;
            if (!one.IsAlive())
            {
                _solidity.Remove(one);
                continue;
            }
            if (solidity == wanted)
                continue;
            hasChanged = true;
            var next = Math.Clamp(wanted, solidity - step, solidity + step);
            if (one is BuildingVisual building)
                building.Solidity = next;
            else
                // Sprites that belong to this one, such as a gate's flags, fade too.
                foreach (var part in one.Owner.FindAllBelow<WorldSprite>())
                    part.Alpha = next;
            _solidity[one] = next;
            if (next == 1)
                _solidity.Remove(one);
        }
        if (hasChanged)
            SoftenWall();
    }

    // Fades the neighbours of a transparent piece of wall towards it, so that the wall has no hard edge there.
    private void SoftenWall()
    {
        foreach (var piece in _softened)
            if (piece.IsAlive())
                piece.FadesAside = 0;
        _softened.Clear();
        if (_village?.Castle?.WallPieces is not { } wall)
            return;
        foreach (var hidden in _solidity.Keys.OfType<WorldSprite>().Where(wall.Contains))
        foreach (var piece in wall)
        {
            var way = piece.Owner.LocalPosition - hidden.Owner.LocalPosition;
            var lost = 1 - hidden.Alpha / piece.Alpha;
            if (MathF.Abs(way.X) < LeastSideDistance || way.Length() > NeighbourDistance || lost <= MathF.Abs(piece.FadesAside))
                continue;
            piece.FadesAside = way.X > 0 ? -lost : lost;
            _softened.Add(piece);
        }
    }
}
