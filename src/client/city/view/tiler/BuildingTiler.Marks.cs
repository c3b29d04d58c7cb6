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
