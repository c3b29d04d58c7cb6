using System.Numerics;

namespace Verdanth;

// What draws the player's attention: a selected building, and one that has just been finished.
public sealed partial class BuildingTiler
{
    private const double CelebrationSeconds = 1.6;

    private double _celebratesUntil;

    /// <summary>Whether a building has just been finished, with light bursting from it.</summary>
    public bool IsCelebrating => GameClock.Time < _celebratesUntil;

    public void Celebrate() => _celebratesUntil = GameClock.Time + CelebrationSeconds;

    /// <summary>
    /// Returns the first place on a building that no other building hides, or the first one if all are hidden. `places` are fractions of
    /// the building's side. They count from a point `above` map units over its front corner; the result counts from the corner itself.
    /// </summary>
    public Vector2 FindFreeOf(Building building, ReadOnlySpan<Vector2> places, float above)
    {
        var corner = MathUtil.SwizzleXY(building.Owner.Position);
        foreach (var place in places)
        {
            var free = place * building.Size + new Vector2(0, above);
            if (!IsHidden(building, corner, corner + free))
                return free;
        }
        return places[0] * building.Size + new Vector2(0, above);
    }

    // Whether another building hides a place on `building`, whose front corner is at `corner`. `building` is null when it is not placed
    // yet.
    private bool IsHidden(Building? building, Vector2 corner, Vector2 place)
    {
        foreach (var one in _currentVillageObjects)
            if (one is Building other && other != building && other.Owner.Position.Y < corner.Y && other.Hides(place))
                return true;
        return false;
    }

    private void DimAllButSelected()
    {
        foreach (var one in _currentVillageObjects)
            if (one is Building)
                one.Visual.OrNull()
                    ?.SetDimmed(SelectedVillageObject is Building { IsTemporaryBuilding: false } selected && selected != one);
    }
}
