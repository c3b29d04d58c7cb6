namespace Verdanth;

/// <summary>Where the camera can be sent, or the occasion for it. `CameraSettingResource.CameraActions` names the moves for each.</summary>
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

    /// <summary>Out of the city to the map.</summary>
    Field,

    /// <summary>From far above the map down to a tapped position.</summary>
    FieldSelect,
    Fog,
    AgeChangeStarted,
    AgeChangeEnded,
    RandomTeleport,
    PositionInMail,

    /// <summary>Changes only the camera's distance.</summary>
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
