using System.Numerics;
using System.Runtime.InteropServices;
using static Verdanth.Surroundings;

namespace Verdanth;

/// <summary>Looks for open ground where armies can fight or camp.</summary>
public class OpenGround
{
    // The ground of a fight moves by no more than this many map units.
    private const float MaxShift = 20;

    // A fight at a camp should stay near the camp. If it moves by more than this many map units, each further one costs more.
    private const float MaxCheapShiftAtCamp = 8;

    // The ground of a fight is moved in steps of this many map units.
    private const float ShiftStep = 4;

    // The cost of each map unit by which a fight moves, and of each beyond `MaxCheapShiftAtCamp`.
    private const float ShiftCost = 0.012f;
    private const float ExtraShiftCostAtCamp = 0.05f;

    // The cost of a fight's ground when one kind of obstacle covers all of it: buildings, other fights, water, fields or woods.
    private const float Built = 20;
    private const float FightCost = 4;
    private const float WaterCost = 2;
    private const float FieldCost = 1;
    private const float WoodCost = 1.25f;

    // The figures of a fight stand in the middle of its ground, on this part of its width and length. Woods farther out cost nothing.
    private const float FiguresPart = 0.75f;

    // The ground is checked at this many points along and across it.
    private const int Columns = 13;
    private const int Rows = 9;

    private readonly record struct Land(Waters.Stretch? River, Bridge? Bridge, List<Place> Places, List<MarchColumn> Fights, bool IsAtCamp);

    /// <summary>
    /// Returns how far the ground of a fight or a camp must move to avoid water, fields, woods, rocks, buildings and `others`, the grounds
    /// of other fights. Returns zero when moving is no use. The camp `campId`, which an army is about to attack, does not count.
    /// </summary>
    public virtual Vector2 FindShift(MarchColumn fight, List<MarchColumn> others, long? campId = null)
    {
        var land = FindLand(fight, others, campId);
        // A fight at a camp stays near it, unless the armies would stand on buildings or in another camp.
        var near = land.IsAtCamp ? MaxCheapShiftAtCamp : MaxShift;
        var (best, least) = (Vector2.Zero, Measure(fight, land));
        for (var away = ShiftStep; away <= MaxShift && least > CostOf(away); away += ShiftStep)
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            var way = TroopAppearance.Turned(new Vector2(0, away), degrees);
            var cost = CostOf(away) + Measure(fight with { Middle = fight.Middle + way }, land, least - CostOf(away));
            if (cost < least)
                (best, least) = (way, cost);
        }
        return best;

        float CostOf(float away) => away * ShiftCost + MathF.Max(0, away - near) * ExtraShiftCostAtCamp;
    }

    /// <summary>Returns the cost of what covers an army's ground: 0 when it is open.</summary>
    public virtual float MeasureTaken(MarchColumn army, List<MarchColumn> others, long? campId = null) =>
        Measure(army, FindLand(army, others, campId));

    // Returns everything that the fight could touch if its ground moved by up to `MaxShift`.
    private static Land FindLand(MarchColumn fight, List<MarchColumn> others, long? campId)
    {
        var here = Surroundings.Now;
        var reach = fight.Half.Length() + MaxShift;
        var room = new Vector2(reach);
        var near = here.Places.FindAll(place => place.IsWithin(fight.Middle, room));
        // The camp at which the armies fight is not in their way.
        var isAtCamp = near.RemoveAll(place => place.Id == campId || IsCampOfFighters(place.Id)) > 0;
        near.AddRange(here.Woods.FindAll(wood => wood.IsWithin(fight.Middle, room)));
        near.AddRange(here.Outskirts.FindAll(grove => grove.IsWithin(fight.Middle, room)));
        var fights = others.FindAll(other => Vector2.Distance(other.Middle, fight.Middle) < other.Half.Length() + reach);
        var bridge = TerrainManager.Instance.Bridges.MinBy(one => Vector2.DistanceSquared(one.Middle, fight.Middle));
        return new Land(Waters.FindNear(fight.Middle, reach), bridge, near, fights, isAtCamp);
    }

    // Returns the cost of what covers the fight's ground. Stops once the cost is above `most`.
    private static float Measure(MarchColumn fight, Land land, float most = float.PositiveInfinity)
    {
        var (taken, enough) = (0f, most * Columns * Rows);
        for (var column = 0; column < Columns && taken <= enough; column++)
        for (var row = 0; row < Rows; row++)
        {
            var (ahead, aside) = (2 * column / (Columns - 1f) - 1, 2 * row / (Rows - 1f) - 1);
            var place = fight.Middle + fight.Ahead * (ahead * fight.Half.Y) + fight.Right * (aside * fight.Half.X);
            var isAmidst = MathF.Max(MathF.Abs(ahead), MathF.Abs(aside)) <= FiguresPart;
            if (land.River?.DepthAt(place) > 0 || land.Bridge?.Spans(place) == true || !IsOpen(place))
                taken += WaterCost;
            foreach (var other in land.Fights)
                if (other.Touches(new MarchColumn(place, other.Ahead, Vector2.Zero)))
                    taken += FightCost;
            foreach (ref readonly var other in CollectionsMarshal.AsSpan(land.Places))
                if (other.Covers(place))
                    taken +=
                        other.Cost == OnTrees ? (isAmidst ? WoodCost : 0)
                        : other.Cost is OnField or OnSight ? FieldCost
                        : Built;
        }
        return taken / (Columns * Rows);
    }

    private static bool IsCampOfFighters(long id) =>
        FieldObjectContextManager.Instance.GetFieldObject(id) is { IsInBattle: true } and (FieldObjectTroop or FieldObjectMonsterNest);
}
