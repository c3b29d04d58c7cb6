using DataCenter;
using Engine;
using NetworkMessage;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>Which commander looks after which kind of building, and who could. Where each one is, the server tells with the commander.</summary>
public sealed class DeployManager : VanillaSingleton<DeployManager>
{
    /// <summary>The server has agreed. `Previous` was at that building before.</summary>
    public Signal<(CommanderData? Previous, CommanderData Deployed)> OnDeployedCommanderChanged { get; } = new();

    private static CommanderManager Commanders => CommanderManager.Instance;

    public CommanderData? GetDeployedCommander(EBuildingType buildingType) =>
        Commanders.CommanderList.FirstOrDefault(one => one.DeployedBuildingType == buildingType);

    public List<CommanderData> GetDeployedCommanders() =>
        [.. Commanders.CommanderList.Where(static one => one.DeployedBuildingType != EBuildingType.None)];

    /// <summary>The best first.</summary>
    public List<CommanderData> GetDeployableCommanders(EBuildingType buildingType, bool includeUnsummoned) =>
        [
            .. EntriesOf(buildingType)
                .OrderBy(static entry => entry.CommanderPriority)
                .Select(entry => Commanders.GetCommander(entry.CommanderId, includeUnsummoned))
                .OfType<CommanderData>(),
        ];

    /// <summary>A commander who is free could do better in this building than the one there, and than that priority.</summary>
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

    /// <summary>The building stands; an upgrade does not hinder.</summary>
    public bool CanDeployBuilding(EBuildingType buildingType) =>
        VillageManager.Instance.GetMyBuilding(buildingType) is { IsUnderConstruction: false } or { IsUpgrading: true };

    /// <summary>The building stands without a commander, and the player has one for it.</summary>
    public bool CanDeploy(EBuildingType buildingType) =>
        GetDeployableCommanders(buildingType, includeUnsummoned: false).Count > 0
        && GetDeployedCommander(buildingType) is null
        && CanDeployBuilding(buildingType);

    /// <summary>The smaller, the better; null for a commander who cannot go there.</summary>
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

    /// <summary>The player has seen who could go to this building: only a better commander lights its red dot again.</summary>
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
