using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Where the player's eyes are led: to what is selected, and to what has just been finished.
public sealed partial class BuildingTiler
{
    private const double CelebrationSeconds = 1.6;

    private double _celebratesUntil;

    /// <summary>A building has just been finished, and light bursts from it.</summary>
    public bool IsCelebrating => GameClock.Time < _celebratesUntil;

    public void Celebrate() => _celebratesUntil = GameClock.Time + CelebrationSeconds;

    /// <summary>
    /// The first of some places on a building that no other one hides, so many units above its front corner; the first one if all are
    /// hidden. They are in parts of its side.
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

    // Of a building whose front corner is there; null for one that is still to come.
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
