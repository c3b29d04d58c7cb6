using Engine;

namespace Verdanth;

/// <summary>
/// Reads the templates of what the main screen's buttons open, and of the pages in there, once the player has arrived: the first touch need not
/// wait for them. Their pictures come when they are opened. The markers on the plan of the world take longest of all to read.
/// </summary>
internal static class WindowsAhead
{
    // One after another, so that none takes more of a frame than usual.
    private const double PauseSeconds = 0.1;

    private static readonly string[] Templates =
    [
        "UIInventory",
        "UIDeployPopup",
        "UIQuestPopup",
        "UIAllianceMainPopup",
        "UIChatPopup",
        "UIProfilePopup",
        "UIMoreInfoPopup",
        "UIActionPointChargePopup",
        "UIResourceChargePopup",
        "UIVipPopup",
        "UICityActionPopup",
        "UICoordinateSearchLayerPopup",
        "UIGuideMissionPopup",
        "UIEventPopup",
        "UIChroniclePopup",
        "UIGameSettingPopup",
        "CommanderScene",
        "ShopScene",
        "AdventureScene",
        "PassScene",
        "UIWeekAttendanceBookPopup",
        "UISvSEveCountdownPopup",
        "BuildingChoice",
        "EventStagesPage",
        "EventDropsPage",
        "EventSpawnPage",
        "EventExchangePage",
        "GrowthFundPage",
        "SubscriptionCard",
        "WeekCard",
        "ValueTag",
        "UIAdventureSceneChangeAnimation",
        "FlightClouds",
        "FilterMapMarker",
    ];

    public static async Task Read(CancellationToken exit)
    {
        // Without a window nobody waits for one.
        if (!Runtime.Current.Host.Draws)
            return;
        foreach (var address in Templates)
        {
            _ = Assets.Prepare<Template>(address).EndWith(GameStarter.DisposablesOnGameExit);
            await Wait.RealSeconds(PauseSeconds, exit);
        }
    }
}
