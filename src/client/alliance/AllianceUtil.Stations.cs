using DataCenter;

namespace Verdanth;

/// <summary>How many troops and soldiers can be stationed in a place on the map.</summary>
public static partial class AllianceUtil
{
    /// <summary>True when each player can station only one troop in the place.</summary>
    public static bool IsOneTroopPerUserStation(IFieldObjectStayable place) =>
        place switch
        {
            IOccupiedBuilding building => building.GetRow()?.IsOneTroopPerUser ?? false,
            IFieldObjectAllianceBuilding { ConstructState: not (EConstructState.None or EConstructState.Complete) } => true,
            IFieldObjectAllianceBuilding building => DataContext
                .Tables.AllianceBuilding.GetDataNodeByIndex(building.TemplateId)
                ?.StationNode.IsOneTroopPerUser
                ?? false,
            _ => place.GetObjectType() == EFieldObjectType.City
                && (DataContext.Tables.FieldObjectCity.DataNode?.StationNode?.IsOneTroopPerUser ?? false),
        };

    /// <summary>
    /// Returns how many soldiers can be stationed in the place; 0 when no limit is known, and for a city that takes in nobody.
    /// </summary>
    public static long GetStationMaxTroopSize(IFieldObjectStayable place) =>
        place switch
        {
            FieldObjectCity city => AllianceManager.SupportTroopsOf(city.CharacterId),
            CitySummary city => AllianceManager.SupportTroopsOf(city.CharacterId),
            IOccupiedBuilding building => building.GetRow()?.MaxTroopSize ?? 0,
            IFieldObjectAllianceBuilding building => DataContext
                .Tables.AllianceBuilding.GetDataNodeByIndex(building.TemplateId)
                ?.StationNode.MaxTroopSize
                ?? 0,
            _ => 0,
        };

    /// <summary>
    /// True when the place has too little room for `soldiers`. Soldiers who are stationed there or on their way take up room.
    /// </summary>
    [Listed]
    public static bool IsReachedStayMaxCount(StationData? station, IFieldObjectStayable place, long soldiers) =>
        GetRoom(station, place) < soldiers;

    /// <summary>
    /// Returns how many more soldiers the place has room for. Soldiers who are stationed there or on their way take up room. Null when no
    /// limit is known.
    /// </summary>
    public static long? GetRoom(StationData? station, IFieldObjectStayable place)
    {
        var most = GetStationMaxTroopSize(place);
        if (station is null || most == 0)
            return null;
        return Math.Max(0, most - Stations.CountSoldiers(station.stayTroops.Concat(station.followTroops)));
    }
}
