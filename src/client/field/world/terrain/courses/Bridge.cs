using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A bridge, or the gate of a pass: its middle, and from there the way to one of its ends. Who would cross the river or the ridge at most as far
/// from it as `Bank` reaches, up or down the stream, goes over it. Some have a road that leads over them.
/// </summary>
public sealed record Bridge(Vector2 Middle, Vector2 End, Vector2 Bank, bool IsGate = false, Way? Road = null)
{
    // Of half its length: how high its arch rises.
    private const float Bow = 0.17f;

    // Units in which a march keeps to the road at most, and of each of them, how much nearer to its goal it must come.
    private const float MostOnRoad = 90;
    private const float LeastGain = 0.7f;

    /// <summary>How far a place lies from its middle, towards its end and along the bank.</summary>
    public (float Along, float Aside) Measure(Vector2 place)
    {
        var (way, end, bank) = (place - Middle, Geometry.Direction(End), Geometry.Direction(Bank));
        var part = Vector2.Cross(end, bank);
        return (Vector2.Cross(way, bank) / part, Vector2.Cross(end, way) / part);
    }

    /// <summary>It leads over the water there.</summary>
    public bool Spans(Vector2 place) => Vector2.Distance(place, Middle) < End.Length();

    /// <summary>How high one stands there on its arch.</summary>
    public float RiseAt(float along) => IsGate ? 0 : Bow * MathF.Max(0, End.Length() - along * along / End.Length());

    /// <summary>
    /// From one of its ends to a goal on that side: straight on for a while, and along its road as long as that is no detour.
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
        for (var i = at + step; i >= 0 && i < road.Length && walked < MostOnRoad; i += step)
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
