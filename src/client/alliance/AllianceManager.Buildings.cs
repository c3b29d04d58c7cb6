using System.Numerics;
using DataCenter;

namespace Verdanth;

// The alliance's buildings on the map, as the server last listed them, and the requests about them.
public sealed partial class AllianceManager
{
    private List<AllianceObjectData> _buildings = [];
    private List<AllianceBuildingCountData> _anotherServerBuildingCounts = [];

    /// <summary>Raised when a new list of buildings has come from the server.</summary>
    public Signal OnSyncObjectListEvent { get; } = new();

    public IReadOnlyList<AllianceObjectData> AllBuildings => _buildings;

    public IEnumerable<AllianceObjectData> GetBuildings(int templateId) => _buildings.Where(one => one.templateId == templateId);

    public IEnumerable<AllianceObjectData> GetBuildings(EAllianceBuildingType type) =>
        _buildings.Where(one => AllianceExtentions.GetAllianceBuildingType(one.templateId) == type);

    /// <summary>Counts the finished buildings of a type, also those in other worlds.</summary>
    public int GetConstructCompleteBuildingsCount(EAllianceBuildingType type) =>
        GetBuildings(type).Count(static one => one.constructState == EConstructState.Complete)
        + _anotherServerBuildingCounts
            .Where(one => DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(one.buildingTId)?.BuildingType == type)
            .Sum(static one => one.count);

    public bool BuildingAnotherServer(int templateId) => _anotherServerBuildingCounts.Exists(one => one.buildingTId == templateId);

    /// <summary>Counts the buildings under construction, for a badge.</summary>
    public int HasBuildingReddot() => _buildings.Count(ConstructingInReddot);

    public int HasBuildingReddotFromTypeId(EAllianceBuildingType typeId) => GetBuildings(typeId).Count(ConstructingInReddot);

    /// <summary>Returns false when no reply came.</summary>
    public async Task<bool> RequestAllianceBuildingList() =>
        await NetworkManager.Instance.Send<SC_ALLIANCE_BUILDING_LIST_REQUEST>(
            new CS_ALLIANCE_BUILDING_LIST_REQUEST(),
            waitForPrevPacketResponse: true
        )
            is not null;

    public void OnSC_ALLIANCE_BUILDING_LIST_REQUEST(SC_ALLIANCE_BUILDING_LIST_REQUEST message) =>
        SetBuildings(message.allianceBuildingList, message.anotherServerBuildingCounts);

    /// <summary>Returns true when the server has accepted the building site.</summary>
    public async Task<bool> RequestCreateBuilding(int templateId, Vector2 position)
    {
        var request = new CS_ALLIANCE_BUILDING_CREATE_REQUEST { templateId = templateId, position = position };
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_BUILDING_CREATE_REQUEST>(request);
        return FetchListAfter(reply?.result);
    }

    /// <summary>Returns true when the server has accepted the request.</summary>
    public async Task<bool> RequestDestroyBuilding(long objectId)
    {
        var request = new CS_ALLIANCE_BUILDING_DESTROY_REQUEST { objectId = objectId };
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_BUILDING_DESTROY_REQUEST>(request);
        return FetchListAfter(reply?.result);
    }

    public void RequestAllianceBuildingExtinguish(long objectId, bool isExtinguishSpecial) =>
        NetworkManager.Instance.SendToServer(
            new CS_ALLIANCE_BUILDING_EXTINGUISH { objectId = objectId, extinguishSpecial = isExtinguishSpecial }
        );

    /// <summary>
    /// Returns the buildings that the alliance has conquered, grouped by world, those of the kingdoms' war first. Null when no reply came.
    /// </summary>
    public async Task<List<OccupiedObjectGroupData>?> RequestOccupiedBuildingList()
    {
        var reply = await NetworkManager.Instance.Send<SC_OCCUPIED_BUILDING_LIST_REQUEST>(new CS_OCCUPIED_BUILDING_LIST_REQUEST());
        return reply
            ?.occupiedBuildingGroups.Where(static world => world.occupiedBuildings.Count > 0)
            .OrderByDescending(static world => SVSInfoManager.GetWorldType(world.serverId) == EWorldType.SvS)
            .ToList();
    }

    /// <summary>
    /// Opens the bar of currencies and the price panel for a building that is being placed. Returns false when they did not open.
    /// </summary>
    public async Task<bool> OpenAllianceBuildingConstructionPopup(FieldObjectAllianceBuilding preview)
    {
        await RequestSyncAllianceCurrency();
        if (!IsPlaced() || await UIManager.Instance.OpenPopupAsync("UIAllianceBuildingConstructionPopup") is null)
            return false;
        var panel = await UIManager.Instance.OpenLayerPopupAsync<UIAllianceBuildingPreviewLayerPopup>(
            "UIAllianceBuildingPreviewLayerPopup",
            popup => popup.SetData(preview)
        );
        if (!IsPlaced())
            panel?.Close();
        return panel is not null;

        bool IsPlaced() => FieldObjectConstructionManager.Instance.TemporaryAllianceBuilding == preview;
    }

    private static bool ConstructingInReddot(AllianceObjectData building) =>
        building.constructState is EConstructState.Construction or EConstructState.ConstructionPending;

    private bool FetchListAfter(EResultCS? result)
    {
        if (result == EResultCS.Success)
            RequestAllianceBuildingList().Forget();
        return result == EResultCS.Success;
    }

    private void ClearBuildings() => SetBuildings([], []);

    private void SetBuildings(List<AllianceObjectData> here, List<AllianceBuildingCountData> elsewhere)
    {
        // Leaves out buildings whose position is outside the world: the map could not show them.
        _buildings = here.FindAll(static building => building is not null && WorldUtil.IsInWorld(building.position));
        _anotherServerBuildingCounts = elsewhere;
        OnSyncObjectListEvent.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceReddotTag);
    }
}
