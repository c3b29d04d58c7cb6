/*
 * Walks through the windows of a grown city and photographs them, both before work starts and
 * while it runs. Open clears the screen and presses a building's button directly, and Shown waits
 * and takes the picture. The steps form one story in a single game, so research, raid, healing and
 * training begun earlier are still part of the state when later windows open.
 */
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The windows of the grown city's work, to be looked at.</summary>
public sealed class CityWindowsTests() : GameTest(grown: true)
{
    [Fact]
    public void The_list_the_wall_and_work_that_runs()
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        Press("CityActions");
        Shown("list");
        Press("Action_Academy");
        Shown("tree");
        // The button bears the id of the research, so the test follows whatever can be researched
        // first and needs at least one such entry.
        Press(ResearchManager.Instance.GetFirstResearchable()!.Id);
        Shown("research");
        Press("StartResearch");
        // Opened again after the start, so that the same building's window is pictured with its
        // work running.
        Open(EButtonType.Research, EBuildingType.Academy);
        Shown("researching");

        // The raid comes before the wall and hospital windows, whose RepairWall and Heal buttons
        // are pressed next.
        Cheat("CityRaid");
        Open(EButtonType.Wall, EBuildingType.Wall);
        Shown("wall");
        Press("RepairWall");
        Press("SubDefender");
        Shown("defenders");

        Open(EButtonType.SoldierCure, EBuildingType.Hospital);
        Press("Heal");
        Open(EButtonType.SoldierCure, EBuildingType.Hospital);
        Shown("healing");
        Open(EButtonType.CalvaryTraining, EBuildingType.CavalryTraining);
        Press("Train");
        Open(EButtonType.CalvaryTraining, EBuildingType.CavalryTraining);
        Shown("training");
        Press("ShowInfo");
        Shown("soldier");
        Open(EButtonType.Upgrade, EBuildingType.Temple);
        Shown("temple");
        Open(EButtonType.Upgrade, EBuildingType.LumberMill);
        Shown("upgrade");
        UIManager.Instance.CloseAll();
        Shown("city");
    }

    /// <summary>
    /// Time passes on both sides of CloseAll, so that the previous press can take effect and the
    /// old windows can go. The building must exist in the city, because a missing one is not
    /// handled here.
    /// </summary>
    private void Open(EButtonType button, EBuildingType building)
    {
        Runtime.Run(0.5, 0.1);
        UIManager.Instance.CloseAll();
        Runtime.Run(0.5, 0.1);
        BuildingButtons.Press(button, VillageManager.Instance.GetMyBuilding(building)!);
        Runtime.Run(1, 0.1);
    }

    private void Shown(string picture)
    {
        Runtime.Run(1, 0.1);
        Picture($"city-windows-{picture}");
    }
}
