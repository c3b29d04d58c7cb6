using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>How many troops a place of the map takes.</summary>
public static partial class AllianceUtil
{
    /// <summary>Each player can have one troop there, no more.</summary>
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

    /// <summary>In soldiers; 0 when nobody knows.</summary>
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

    /// <summary>The soldiers would not fit in, with all who are there and all who are on their way.</summary>
    [Listed]
    public static bool IsReachedStayMaxCount(StationData? station, IFieldObjectStayable place, long soldiers) =>
        GetRoom(station, place) < soldiers;

    /// <summary>How many more soldiers fit in, beside all who are there or on their way. Null where any number may stay.</summary>
    public static long? GetRoom(StationData? station, IFieldObjectStayable place)
    {
        var most = GetStationMaxTroopSize(place);
        if (station is null || most == 0)
            return null;
        return Math.Max(0, most - Stations.CountSoldiers(station.stayTroops.Concat(station.followTroops)));
    }
}
