using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Where the player's eyes are led: to a few upgrades, to what is selected, to what has just been finished.
public sealed partial class BuildingTiler
{
    private const int MostUpgradeMarks = 3;
    private const double CelebrationSeconds = 1.6;

    private double _celebratesUntil;

    /// <summary>A building has just been finished, and light bursts from it.</summary>
    public bool IsCelebrating => GameClock.Time < _celebratesUntil;

    public void Celebrate() => _celebratesUntil = GameClock.Time + CelebrationSeconds;

    /// <summary>Temple and wall come first, since all else waits for them; then the lowest buildings.</summary>
    public bool BearsUpgradeMark(Building building)
    {
        if (!building.WantsUpgradeMark)
            return false;
        var before = 0;
        foreach (var one in _currentVillageObjects)
            if (one is Building { WantsUpgradeMark: true } other && RankOf(other).CompareTo(RankOf(building)) < 0)
                before++;
        return before < MostUpgradeMarks;
    }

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
            if (!IsHidden(building, corner + free))
                return free;
        }
        return places[0] * building.Size + new Vector2(0, above);
    }

    private bool IsHidden(Building building, Vector2 place)
    {
        foreach (var one in _currentVillageObjects)
            if (one is Building other && other != building && other.Owner.Position.Y < building.Owner.Position.Y && other.Hides(place))
                return true;
        return false;
    }

    private static (bool IsCommon, int Level, long Id) RankOf(Building building) =>
        (building.BuildingType is not (EBuildingType.Temple or EBuildingType.Wall), building.Level, building.ObjectId.objectId);

    private void DimAllButSelected()
    {
        foreach (var one in _currentVillageObjects)
            if (one is Building)
                one.Visual.OrNull()
                    ?.SetDimmed(SelectedVillageObject is Building { IsTemporaryBuilding: false } selected && selected != one);
    }
}
