namespace Verdanth;

/// <summary>What the camera is sent to, or why. Each has its chain of moves in `CameraSettingResource`.</summary>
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

    /// <summary>From the city out to the map.</summary>
    Field,

    /// <summary>From far out to a place that was tapped.</summary>
    FieldSelect,
    Fog,
    AgeChangeStarted,
    AgeChangeEnded,
    RandomTeleport,
    PositionInMail,

    /// <summary>Only to another distance.</summary>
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
