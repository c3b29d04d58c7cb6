namespace Verdanth;

/// <summary>
/// Loads the templates of the windows that the main screen's buttons open, once the main screen is shown. So the first click need not wait
/// for them.
/// </summary>
internal static class WindowsAhead
{
    // The pause after each template, so that loading them does not slow down the frames.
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
        // The markers on the plan of the world, which take longest of all to load.
        "FilterMapMarker",
    ];

    public static async Task Read(CancellationToken exit)
    {
        // Without a window, as in tests, there is no player who would wait.
        if (!Runtime.Current.Host.Draws)
            return;
        foreach (var address in Templates)
        {
            _ = Assets.Prepare<Template>(address).EndWith(GameStarter.DisposablesOnGameExit);
            await Wait.RealSeconds(PauseSeconds, exit);
        }
    }
}
