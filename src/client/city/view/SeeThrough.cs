using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Makes whatever stands before the player's selected building transparent, and before one that is being placed: walls, gates, cottages,
/// other buildings.
/// </summary>
public sealed class SeeThrough : Component
{
    private const float LeastAlpha = 0.35f;
    private const double FadeSeconds = 0.2;

    // Of a drawing that counts as its body, so that a chimney or an edge of grass hides nothing.
    private const float Body = 0.72f;

    // In units: people and flowers are lower, and hide nothing.
    private const float LeastHeight = 0.5f;

    // In units, from the middle of a piece of wall to that of the next.
    private const float WallStep = 1.2f;
    private const float LeastAside = 0.1f;

    private readonly Dictionary<Component, float> _solidity = [];
    private readonly HashSet<Component> _hiding = [];
    private readonly List<WorldSprite> _softened = [];
    private (VillageObject? Selected, Vector2 Place) _seen;
    private Village? _village;

    /// <summary>What a drawing covers on the screen, from the middle of the ground that it stands on.</summary>
    private readonly record struct Outline(Vector2 Foot, float HalfWidth, float Height)
    {
        private float Top => Foot.Y + Height;

        public bool Hides(Outline other) =>
            Height > LeastHeight
            && Foot.Y < other.Foot.Y
            && (Foot.Y + Height * Body > other.Foot.Y || Top > other.Top)
            && MathF.Abs(Foot.X - other.Foot.X) < (HalfWidth + other.HalfWidth) * Body;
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
        // Yards are low, and fade by themselves while something is placed.
        foreach (var sprite in Owner.FindAllBelow<WorldSprite>())
            if (sprite is { SortingOrder: 0, Glows: false } && OutlineOf(sprite).Hides(outline) && sprite.FindAbove<Yards>() is null)
                _hiding.Add(sprite);
        foreach (var one in _hiding)
            _solidity.TryAdd(one, 1);
    }

    private static Outline OutlineOf(VillageObject one, BuildingVisual visual) => new(one.GetWorldPosition(), one.Size / 2f, visual.Height);

    // Shadows fall to the right: the left half tells how wide it is.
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
                // A gate's flags are sprites of their own.
                foreach (var part in one.Owner.FindAllBelow<WorldSprite>())
                    part.Alpha = next;
            _solidity[one] = next;
            if (next == 1)
                _solidity.Remove(one);
        }
        if (hasChanged)
            SoftenWall();
    }

    // The wall fades towards a piece that steps back, so that it has no edge there.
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
            if (MathF.Abs(way.X) < LeastAside || way.Length() > WallStep || lost <= MathF.Abs(piece.FadesAside))
                continue;
            piece.FadesAside = way.X > 0 ? -lost : lost;
            _softened.Add(piece);
        }
    }
}
