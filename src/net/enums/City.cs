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

/// <summary>Why a building changed.</summary>
public enum EBuildingUpdateReason
{
    Upgrade,
    Move,
    None,
}

/// <summary>Work that takes server time.</summary>
public enum ETimeJobType
{
    BuildBuilding,
    UpgradeBuilding,
    SoldierTraining,
    SoldierUpgrade,
    Research,
    Cure,
}

/// <summary>How a job ended.</summary>
public enum ETimeJobFinishType
{
    None,
    Immediately,
    Timeout,
    Cancel,
}

/// <summary>What a city looks like from outside.</summary>
public enum ESocialBuildingState
{
    Normal,
    Burning,
    Smoking,
}

/// <summary>How full the hospital is when a warning is sent.</summary>
public enum EHospitalCapacityPercent
{
    None,
    Seventy = 70,
    Eighty = 80,
    Ninety = 90,
    All = 100,
}

/// <summary>The age that a city has reached.</summary>
public enum EAge
{
    AGE1,
    AGE2,
    AGE3,
    AGE4,
    AGE5,
}

/// <summary>The civilization that a player lives under.</summary>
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

/// <summary>Why a city stands somewhere else.</summary>
public enum ECityNotificationType
{
    None,
    SpawnByUnloadCharacter,
    TeleportByBurnDown,
}

/// <summary>What a soldier's training depends on.</summary>
public enum ETrainingConditionType
{
    Building,
    Research,
}

/// <summary>What a research depends on.</summary>
public enum EResearchConditionType
{
    Building,
    Research,
}

/// <summary>The parts of a player's combat power.</summary>
public enum EGodPowerType
{
    Building,
    Research,
    Soldier,
    Commander,
    Max,
}

/// <summary>The ground under a place of the map.</summary>
public enum ThemeType
{
    Desert,
    Forest,
}

/// <summary>Whether a troop could carry what it took.</summary>
public enum ECityLootResult
{
    Success,
    FailedTroopCargoIsFull,
}
