using DataCenter;
using static Verdanth.ShortcutManager;

namespace Verdanth;

/// <summary>
/// The shortcuts that lead to the map: to the player's city on it, to the search, to what scouts have found, to the rallies.
/// </summary>
internal static class MapShortcuts
{
    private static UIToastManager Toasts => UIToastManager.Instance;

    public static void RegisterFlows(ShortcutManager shortcuts)
    {
        shortcuts.On(EShortcutCommand.FindFieldObjectCity, FindFieldObjectCity);
        shortcuts.On(EShortcutCommand.OpenFieldObjectSearchLayerPopup, OpenFieldObjectSearchLayerPopup);
        shortcuts.On(EShortcutCommand.OpenFindFieldObjectMail, OpenFindFieldObjectMail);
        shortcuts.On(EShortcutCommand.OpenRallyPopup, OpenRallyPopup);
    }

    private static void FindFieldObjectCity(ShortcutItem item)
    {
        if (!TutorialManager.Instance.HasPlayingTutorial)
            UIManager.Instance.ClosePopupAll();
        MoveViewToWorld().Forget();
    }

    private static async Task OpenFieldObjectSearchLayerPopup(ShortcutItem item, CancellationToken token)
    {
        if (!Enum.TryParse<EFieldSearchType>(item.Param(0), ignoreCase: true, out var type))
            return;
        UIManager.Instance.ClosePopupAll();
        await UISceneManager.Instance.ShowLand().WaitAsync(token);
        if (CameraManager.Instance.IsCurrentViewCityMine)
            await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).WaitAsync(token);
        if (MissingResearch(type) is { } researchId)
        {
            Toasts.ShowToastFormat("FieldSearchNoStat", StringTable.GetResearchNameString(researchId));
            _ = OpenPopup("UIFieldSearchLayerPopup");
            return;
        }
        var search = FieldObjectManager.Instance.LatestFieldSearchInfo;
        // The highest level that the player may search for; 0 means no limit.
        var highest = type == EFieldSearchType.Barbarian ? MyCharacterContextManager.Instance.GetNPCKillMax(ENPCType.Barbarian) : 0;
        if (int.TryParse(item.Param(1), out var level))
            search.SetFieldSearch(type, highest > 0 ? Math.Min(level, highest) : level);
        else
            search.SetFieldSearchType(type);
        await MoveViewToWorld().WaitAsync(token);
        if (await Opened(OpenPopup("UIFieldSearchLayerPopup"), token) is not null)
            ShortcutManager.Instance.PointAt(item.GuideTargetId, "OpenFieldObjectSearch");
    }

    // Opens a mail of the given kind. If the player has none, leads to scouting, or to the map when all of it is explored.
    private static void OpenFindFieldObjectMail(ShortcutItem item)
    {
        UIManager.Instance.ClosePopupAll();
        if (item.Read<EMailContentsType>(0) is not { } type || item.Read<EMailCategory>(1) is not { } category)
            return;
        if (MailManager.Instance.GetMailsOfCategory(category).FindMailGroupsOfContentType(type) is [var group, ..])
            UIMailPopupBase.Open(category, group);
        else if (FogManager.Instance.FogData.IsAllCleared)
            MoveViewToWorld().Forget();
        else
            ShortcutManager.Instance.StartShortcut("OpenPopup(UIScoutInfoPopup)");
    }

    private static async Task OpenRallyPopup(ShortcutItem item, CancellationToken token)
    {
        if (!AllianceManager.Instance.IsJoined)
        {
            Toasts.ShowToast("FailedNotAllianceJoin");
            return;
        }
        await RallyManager.Instance.RequestGetRallyInfoList().WaitAsync(token);
        if (!VillageManager.Instance.HaveMyBuilding(EBuildingType.Castle))
            Toasts.ShowToastFormat("FailedNotCastle", RallyManager.CastleTempleLevel);
        else if (!RallyManager.Instance.HaveMyAllianceRallyTroop())
        {
            UIManager.Instance.ClosePopupAll();
            MoveViewToWorld().Forget();
            Toasts.ShowToast("Fail_UnableIntheRally");
        }
        else if (await Opened(OpenPopup("UIRallyPopup"), token) is not null)
            ShortcutManager.Instance.HighlightGuide(item.GuideTargetId);
    }

    // Moves the camera to the player's city, as it is seen on the map.
    private static async Task MoveViewToWorld()
    {
        await UISceneManager.Instance.ShowLand();
        var me = MyCharacterContextManager.Instance;
        await CameraSettingResource.Instance.TryCameraAction(
            new CameraShortcutByServerData(CameraActionTargetType.City, me.CityObjectId, me.CityPosition, EFieldObjectType.City)
        );
    }

    // Returns the id of the research that the player still needs to gather this; null when none is needed.
    private static string? MissingResearch(EFieldSearchType type)
    {
        var statId = type switch
        {
            EFieldSearchType.StoneMine => "Unlock_Gathering_Stone",
            EFieldSearchType.GoldVein => "Unlock_Gathering_Gold",
            _ => null,
        };
        if (statId is null || StatManager.Instance.IsStatOpen(statId))
            return null;
        return DataContext
            .Tables.ResearchLevel.DataList.FirstOrDefault(row => row.StatDataList.Any(stat => stat.StatId == statId))
            ?.ResearchId;
    }
}
