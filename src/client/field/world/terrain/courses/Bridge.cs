using System.Numerics;

namespace Verdanth;

/// <summary>
/// A bridge over a river, or the gate of a mountain pass. `End` is the vector from its middle to one of its ends. `Bank` is a vector from
/// its middle along the river or the ridge. Marching troops use the bridge if they would otherwise cross the river or the ridge within the
/// length of `Bank` from the middle. `Road` is the road that leads over the bridge, if there is one.
/// </summary>
public sealed record Bridge(Vector2 Middle, Vector2 End, Vector2 Bank, bool IsGate = false, Way? Road = null)
{
    // The height of a bridge's arch, as a fraction of half the bridge's length.
    private const float ArchHeight = 0.17f;

    // Before and after a bridge, a march keeps to the road for at most this many map units.
    private const float LongestOnRoad = 90;

    // A march follows the road only as long as each map unit along the road brings the goal nearer by at least this many map units.
    private const float LeastGain = 0.7f;

    /// <summary>
    /// Returns two distances from the bridge's middle to a position: one in the direction of the bridge, and one along the river or ridge.
    /// </summary>
    public (float Along, float Aside) Measure(Vector2 place)
    {
        var (way, end, bank) = (place - Middle, Geometry.Direction(End), Geometry.Direction(Bank));
        var part = Vector2.Cross(end, bank);
        return (Vector2.Cross(way, bank) / part, Vector2.Cross(end, way) / part);
    }

    /// <summary>Whether the bridge leads over this position.</summary>
    public bool Spans(Vector2 place) => Vector2.Distance(place, Middle) < End.Length();

    /// <summary>Returns the height of the bridge's arch at this distance from its middle; 0 for a gate.</summary>
    public float RiseAt(float along) => IsGate ? 0 : ArchHeight * MathF.Max(0, End.Length() - along * along / End.Length());

    /// <summary>
    /// Returns the points of a route from the bridge's nearer end to a goal: first straight on for `straight` map units, then along the
    /// road as long as that is no detour.
    /// </summary>
    public List<Vector2> FindWayTo(Vector2 goal, float straight)
    {
        var along = Geometry.Direction(End);
        if (Vector2.Dot(goal - Middle, along) < 0)
            along = -along;
        var reach = MathF.Min(Vector2.Dot(goal - Middle, along), End.Length() + straight);
        List<Vector2> way = [Middle + along * reach];
        if (Road is not { Places: var road })
            return way;
        var at = 0;
        for (var i = 1; i < road.Length; i++)
            if (Vector2.DistanceSquared(road[i], way[0]) < Vector2.DistanceSquared(road[at], way[0]))
                at = i;
        var step = Vector2.Dot(road[Math.Min(at + 1, road.Length - 1)] - road[Math.Max(at - 1, 0)], along) < 0 ? -1 : 1;
        var (walked, least, kept) = (0f, Vector2.Distance(way[0], goal), 1);
        for (var i = at + step; i >= 0 && i < road.Length && walked < LongestOnRoad; i += step)
        {
            walked += Vector2.Distance(way[^1], road[i]);
            way.Add(road[i]);
            var left = walked * LeastGain + Vector2.Distance(road[i], goal);
            if (left < least)
                (least, kept) = (left, way.Count);
        }
        way.RemoveRange(kept, way.Count - kept);
        return way;
    }
}
