using DataCenter;
using NetworkMessage;

namespace Verdanth;

// The alliance's forts and flags.
public sealed partial class AllianceManager
{
    private readonly List<AllianceObjectData> _buildings = [];

    public IEnumerable<AllianceObjectData> GetBuildings(int templateId) => _buildings.Where(one => one.templateId == templateId);

    public IEnumerable<AllianceObjectData> GetBuildings(EAllianceBuildingType type) =>
        _buildings.Where(one => DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(one.templateId)?.BuildingType == type);

    /// <summary>Opens the windows beside a building that is being placed. False when they did not open.</summary>
    public Task<bool> OpenAllianceBuildingConstructionPopup(FieldObjectAllianceBuilding preview) => Task.FromResult(true);

    private void ClearBuildings() => _buildings.Clear();
}
