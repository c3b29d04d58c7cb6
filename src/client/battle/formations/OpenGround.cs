using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using static Verdanth.Surroundings;

namespace Verdanth;

/// <summary>Looks for open ground where armies can fight or camp.</summary>
public class OpenGround
{
    // A ground moves at most so many units of the map, in such steps, and is looked at in so many places. What a unit costs, how much more it
    // does for who fights for his home and is so far from there, and what ground costs if all of it is taken.
    private const float Farthest = 20;
    private const float FarthestFromHome = 8;
    private const float Step = 4;
    private const float CostOfUnit = 0.012f;
    private const float MoreFromHome = 0.05f;
    private const float Built = 20;
    private const float Fought = 4;
    private const float Wet = 2;
    private const float Tilled = 1;
    private const float Wooded = 1.25f;

    // Of the ground that a fight takes, on how much of its width and its length its men stand: woods around that may stay.
    private const float MensGround = 0.75f;
    private const int Columns = 13;
    private const int Rows = 9;

    private readonly record struct Land(Waters.Stretch? River, Bridge? Bridge, List<Place> Places, List<MarchColumn> Fights, bool IsAtCamp);

    /// <summary>
    /// How far the ground of a fight or a camp must move, so that nobody is in a river, a field or a wood, on a bridge or rocks, before somebody's door,
    /// or among others who fight. Nothing where that is no use. The camp `campId`, whose fight has not begun yet, is in nobody's way.
    /// </summary>
    public virtual Vector2 FindShift(MarchColumn fight, List<MarchColumn> others, long? campId = null)
    {
        var land = FindLand(fight, others, campId);
        // Who fights for his home does so before it, unless others would stand on a city's roofs or in another camp there.
        var near = land.IsAtCamp ? FarthestFromHome : Farthest;
        var (best, least) = (Vector2.Zero, Measure(fight, land));
        for (var away = Step; away <= Farthest && least > CostOf(away); away += Step)
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            var way = TroopAppearance.Turned(new Vector2(0, away), degrees);
            var cost = CostOf(away) + Measure(fight with { Middle = fight.Middle + way }, land, least - CostOf(away));
            if (cost < least)
                (best, least) = (way, cost);
        }
        return best;

        float CostOf(float away) => away * CostOfUnit + MathF.Max(0, away - near) * MoreFromHome;
    }

    /// <summary>How much of an army's ground is taken by all that: 0 where it is open.</summary>
    public virtual float MeasureTaken(MarchColumn army, List<MarchColumn> others, long? campId = null) =>
        Measure(army, FindLand(army, others, campId));

    // All that a fight may stand on, wherever its ground moves.
    private static Land FindLand(MarchColumn fight, List<MarchColumn> others, long? campId)
    {
        var here = Surroundings.Now;
        var reach = fight.Half.Length() + Farthest;
        var room = new Vector2(reach);
        var near = here.Places.FindAll(place => place.IsWithin(fight.Middle, room));
        // Their own camp is in nobody's way there.
        var isAtCamp = near.RemoveAll(place => place.Id == campId || IsCampOfFighters(place.Id)) > 0;
        near.AddRange(here.Woods.FindAll(wood => wood.IsWithin(fight.Middle, room)));
        near.AddRange(here.Outskirts.FindAll(grove => grove.IsWithin(fight.Middle, room)));
        var fights = others.FindAll(other => Vector2.Distance(other.Middle, fight.Middle) < other.Half.Length() + reach);
        var bridge = TerrainManager.Instance.Bridges.MinBy(one => Vector2.DistanceSquared(one.Middle, fight.Middle));
        return new Land(Waters.FindNear(fight.Middle, reach), bridge, near, fights, isAtCamp);
    }

    // Whoever looks for less than `most` need not know how much more it is.
    private static float Measure(MarchColumn fight, Land land, float most = float.PositiveInfinity)
    {
        var (taken, enough) = (0f, most * Columns * Rows);
        for (var column = 0; column < Columns && taken <= enough; column++)
        for (var row = 0; row < Rows; row++)
        {
            var (ahead, aside) = (2 * column / (Columns - 1f) - 1, 2 * row / (Rows - 1f) - 1);
            var place = fight.Middle + fight.Ahead * (ahead * fight.Half.Y) + fight.Right * (aside * fight.Half.X);
            var isAmidst = MathF.Max(MathF.Abs(ahead), MathF.Abs(aside)) <= MensGround;
            if (land.River?.DepthAt(place) > 0 || land.Bridge?.Spans(place) == true || !IsOpen(place))
                taken += Wet;
            foreach (var other in land.Fights)
                if (other.Touches(new MarchColumn(place, other.Ahead, Vector2.Zero)))
                    taken += Fought;
            foreach (ref readonly var other in CollectionsMarshal.AsSpan(land.Places))
                if (other.Covers(place))
                    taken +=
                        other.Cost == OnTrees ? (isAmidst ? Wooded : 0)
                        : other.Cost is OnField or OnSight ? Tilled
                        : Built;
        }
        return taken / (Columns * Rows);
    }

    private static bool IsCampOfFighters(long id) =>
        FieldObjectContextManager.Instance.GetFieldObject(id) is { IsInBattle: true } and (FieldObjectTroop or FieldObjectMonsterNest);
}
