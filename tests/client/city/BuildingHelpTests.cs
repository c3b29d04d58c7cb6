using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the hands over buildings, by which members of an alliance ask for help and give it.</summary>
public sealed class BuildingHelpTests : BootTest
{
    protected override bool Grown => true;

    [Fact]
    public void One_hand_asks_for_help_and_the_other_gives_it()
    {
        StartGame();
        StartRealm();
        Enter();
        Until(() => VillageManager.Instance.MyVillageInitialized);
        var research = ResearchManager.Instance;
        _ = research.StartUpgrade(research.GetFirstResearchable()!, instant: false);
        Until(() => research.IsRunning);
        // When the camera looks at the temple, the main screen's buttons cover the academy.
        research.FocusResearchBuildling();
        Runtime.Run(2, 0.1);
        Press("Promote_Academy");
        Until(() => research.RunningTimeJob!.SupportRegistered && Seen("Promote_Academy") is null);

        Cheat("AllianceAskHelp", "1");
        Until(() => Seen("Promote_SupportCenter") is not null);
        // A shortcut to the hall only selects the building, and gives no help yet.
        var hall = VillageManager.Instance.GetMyBuilding(EBuildingType.SupportCenter)!;
        ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(SupportCenter,Support)");
        Until(() => hall.IsSelected);
        Runtime.Run(2, 0.1);
        Assert.True(hall.IsSelected && BuildingHelp.CanJoin(hall));
        Assert.True(hall.OnBalloonTouch());
        Until(() => Seen("Promote_SupportCenter") is null);
        Assert.Equal("", Errors());
    }
}
