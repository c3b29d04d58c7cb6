namespace Verdanth;

/// What the camera is sent to, or why. Each has its chain of moves in `CameraSettingResource`.
public enum CameraActionTargetType
{
    MyVillageBuilding,
    MyVillage,
    City,
    GatherObject,
    MonsterNest,
    AllianceBuilding,
    Crack,
    Pass,
    Memorial,
    UserTroop,
    RallyTroop,
    NPC,
    Scout,
    /// From the city out to the map.
    Field,
    /// From far out to a place that was tapped.
    FieldSelect,
    Fog,
    AgeChangeStarted,
    AgeChangeEnded,
    RandomTeleport,
    PositionInMail,
    /// Only to another distance.
    ForceZoomByDistance,
    FogClearInMail,
    FogClearEndInMail,
    LokiSanctuary,
    CoordinateSearch,
    AssistCarriage,
    ServerMoveFieldCenter,
    ServerMoveCity,
    WorldChangeEnd,
    RaidBoss,
}
