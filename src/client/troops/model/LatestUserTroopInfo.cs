using DataCenter;

namespace Verdanth;

/// <summary>Who leads one of the player's troops, and its soldiers by kind and state.</summary>
public sealed class LatestUserTroopInfo
{
    private readonly OrderedDictionary<int, LatestSoldierInfo> _soldiersInTroop = [];

    public LatestUserTroopInfo(long objectId, TroopData troopData)
    {
        ObjectId = objectId;
        PrimaryCommanderData = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(troopData.commanderId);
        SubCommanderData = DataContext.Tables.CommanderBasic.GetDataNodeByIndex(troopData.subCommanderId);
        foreach (var told in troopData.soldierData)
            LatestSoldierInfo.Take(_soldiersInTroop, told);
    }

    [Listed]
    public long ObjectId { get; }

    [Listed]
    public DataCenter.CommanderBasic.DataNode? PrimaryCommanderData { get; }

    [Listed]
    public DataCenter.CommanderBasic.DataNode? SubCommanderData { get; }

    /// <summary>
    /// Whether the troop fights in an adventure. Its soldiers are then still in the city or on a march, and must not be counted twice.
    /// </summary>
    public bool IsLent { get; init; }

    /// <summary>
    /// Takes the amounts that the server has sent. Kinds that are not in the troop are ignored, since none join it on its way; states that
    /// are not sent keep their amounts.
    /// </summary>
    public void UpdateSoldier(TroopData updated)
    {
        foreach (var told in updated.soldierData)
            _soldiersInTroop.GetValueOrDefault(told.templateId)?.UpdateAmount(told.state, told.amount);
    }

    /// <summary>Returns the soldiers by category, and in each from the highest tier down.</summary>
    public IEnumerable<LatestSoldierInfo> GetWholeSoldierInfos() => LatestSoldierInfo.ByCategory(_soldiersInTroop.Values);
}
