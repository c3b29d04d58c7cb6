using DataCenter;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>
/// Knows which commander is in charge of which kind of building, and who else could be, and asks the server to change that.
/// </summary>
public sealed class DeployManager : VanillaSingleton<DeployManager>
{
    /// <summary>
    /// Raised when the server has put `Deployed` in charge of a building. `Previous` was in charge of it before, or is null.
    /// </summary>
    public Signal<(CommanderData? Previous, CommanderData Deployed)> OnDeployedCommanderChanged { get; } = new();

    private static CommanderManager Commanders => CommanderManager.Instance;

    public CommanderData? GetDeployedCommander(EBuildingType buildingType) =>
        Commanders.CommanderList.FirstOrDefault(one => one.DeployedBuildingType == buildingType);

    public List<CommanderData> GetDeployedCommanders() =>
        [.. Commanders.CommanderList.Where(static one => one.DeployedBuildingType != EBuildingType.None)];

    /// <summary>Returns the commanders who can be put in charge of this building, the best first.</summary>
    public List<CommanderData> GetDeployableCommanders(EBuildingType buildingType, bool includeUnsummoned) =>
        [
            .. EntriesOf(buildingType)
                .OrderBy(static entry => entry.CommanderPriority)
                .Select(entry => Commanders.GetCommander(entry.CommanderId, includeUnsummoned))
                .OfType<CommanderData>(),
        ];

    /// <summary>
    /// Whether the player owns a commander who suits this building better than its present one, and whose priority is better than
    /// `priority` (lower is better). When the building already has a commander, only commanders without a building are considered.
    /// </summary>
    public bool HasBetterCommander(EBuildingType buildingType, int priority)
    {
        var deployed = GetDeployedCommander(buildingType);
        if (deployed is not null)
            priority = Math.Min(priority, GetDeployPriority(buildingType, deployed.Id) ?? int.MaxValue);
        foreach (var entry in EntriesOf(buildingType))
            if (
                entry.CommanderPriority < priority
                && Commanders.GetCommander(entry.CommanderId) is { } owned
                && (deployed is null || owned.DeployedBuildingType == EBuildingType.None)
            )
                return true;
        return false;
    }

    /// <summary>Whether the building is built. It may be under upgrade.</summary>
    public bool CanDeployBuilding(EBuildingType buildingType) =>
        VillageManager.Instance.GetMyBuilding(buildingType) is { IsUnderConstruction: false } or { IsUpgrading: true };

    /// <summary>Whether the building is built but has no commander, and the player owns one for it.</summary>
    public bool CanDeploy(EBuildingType buildingType) =>
        GetDeployableCommanders(buildingType, includeUnsummoned: false).Count > 0
        && GetDeployedCommander(buildingType) is null
        && CanDeployBuilding(buildingType);

    /// <summary>
    /// Returns how well a commander suits a building: the lower, the better. Null when the commander can't be put in charge of it.
    /// </summary>
    public int? GetDeployPriority(EBuildingType buildingType, string commanderId) =>
        Array.Find(EntriesOf(buildingType), entry => entry.CommanderId == commanderId)?.CommanderPriority;

    public async Task RequestDeploy(CommanderData commander, EBuildingType buildingType)
    {
        var previous = GetDeployedCommander(buildingType);
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_DEPLOY>(
            new CS_COMMANDER_DEPLOY { commanderTemplateId = commander.TemplateId, deployBuilding = buildingType }
        );
        if (reply is not { result: EResultCS.Success })
            return;
        UIToastManager.Instance.ShowToast("Deploy_CompleteDeploy");
        ReddotManager.Instance.Refresh(ReddotTagHelper.DeployReddotTag);
        OnDeployedCommanderChanged.Raise((previous, commander));
    }

    /// <summary>
    /// Remembers the best owned commander for this building as seen, so that only a better one shows the building's badge again.
    /// </summary>
    public void SaveHighestCommanderPriorityForBuildingType(EBuildingType buildingType)
    {
        if (GetDeployableCommanders(buildingType, includeUnsummoned: false) is not [var best, ..])
            return;
        OrvekPlayerPrefs.SetIntUnique(KeyOf(buildingType), GetDeployPriority(buildingType, best.Id) ?? int.MaxValue);
        ReddotManager.Instance.Refresh(ReddotTagHelper.DeployReddotTag);
    }

    public int GetHighestCommanderPriorityForBuildingType(EBuildingType buildingType) =>
        OrvekPlayerPrefs.GetIntUnique(KeyOf(buildingType), int.MaxValue);

    internal static IEnumerable<BuildingRow> DeployableBuildings =>
        DataContext.Tables.BuildingBasic.DataList.Where(static row => row.IsDeployable);

    private static string KeyOf(EBuildingType buildingType) => OrvekPlayerPrefsKey.OfCharacter($"Deploy_{buildingType}");

    private static DataCenter.BuildingBasic.DeployDataNode[] EntriesOf(EBuildingType buildingType) =>
        DataContext.Tables.BuildingBasic.GetDataNode(buildingType)?.DeployDataList ?? [];
}
