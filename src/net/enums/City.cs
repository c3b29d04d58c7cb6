namespace NetworkMessage;

/// <summary>The kinds of building in the city.</summary>
public enum EBuildingType
{
    None,
    Temple,
    Wall,
    GuardPost,
    Orchard,
    LumberMill,
    Quarry,
    GoldMining,
    Academy,
    Storehouse,
    SupportCenter,
    BuildCenter,
    Shop,
    Monument,
    TradingPost,
    QuizBoard,
    SpecialShop,
    Pub,
    ObservationPost,
    InfantryTraining,
    ArcheryTraining,
    CavalryTraining,
    SiegeMaker,
    Hospital,
    Castle,
    Workshop,
    NoticeBoard,
    Tree,
    Statue,
    DecoTest1,
    DecoTest2,
    Dispatch,
    MightyBook,
    Cenotaph,
    GoldSheepStore,
    Count,
}

/// <summary>Why a building's data has changed.</summary>
public enum EBuildingUpdateReason
{
    Upgrade,
    Move,
    None,
}

/// <summary>The kinds of job that take time.</summary>
public enum ETimeJobType
{
    BuildBuilding,
    UpgradeBuilding,
    SoldierTraining,
    SoldierUpgrade,
    Research,
    Cure,
}

/// <summary>How a job has ended.</summary>
public enum ETimeJobFinishType
{
    None,
    Immediately,
    Timeout,
    Cancel,
}

/// <summary>How a city looks on the map.</summary>
public enum ESocialBuildingState
{
    Normal,
    Burning,
    Smoking,
}

/// <summary>The percentages of used hospital beds at which the player gets a warning.</summary>
public enum EHospitalCapacityPercent
{
    None,
    Seventy = 70,
    Eighty = 80,
    Ninety = 90,
    All = 100,
}

/// <summary>The age that a city has reached. It depends on the temple's level.</summary>
public enum EAge
{
    AGE1,
    AGE2,
    AGE3,
    AGE4,
    AGE5,
}

/// <summary>A player's civilization.</summary>
public enum ECivilizationType
{
    None = -1,
    Common,
    Greece,
    Norse,
    China,
    Japan,
    Korea,
    Egypt,
    India,
    Max,
}

/// <summary>The kinds of decoration.</summary>
public enum EDecorationCategory
{
    None,
    Road,
    Normal,
}

/// <summary>
/// Why the server has moved a player's city. `SpawnByUnloadCharacter`: the player was away for long.
/// `TeleportByBurnDown`: enemies have burnt it down.
/// </summary>
public enum ECityNotificationType
{
    None,
    SpawnByUnloadCharacter,
    TeleportByBurnDown,
}

/// <summary>What the player needs before a kind of soldier can be trained.</summary>
public enum ETrainingConditionType
{
    Building,
    Research,
}

/// <summary>What the player needs before a research can be started.</summary>
public enum EResearchConditionType
{
    Building,
    Research,
}

/// <summary>The sources of a player's combat power.</summary>
public enum EGodPowerType
{
    Building,
    Research,
    Soldier,
    Commander,
    Max,
}

/// <summary>The kind of landscape in a part of the map.</summary>
public enum ThemeType
{
    Desert,
    Forest,
}

/// <summary>Whether a troop could carry resources away from a city.</summary>
public enum ECityLootResult
{
    Success,
    FailedTroopCargoIsFull,
}
