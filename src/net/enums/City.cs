namespace NetworkMessage;

/// The kinds of building in the city.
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

/// Why a building changed.
public enum EBuildingUpdateReason
{
    Upgrade,
    Move,
    None,
}

/// Work that takes server time.
public enum ETimeJobType
{
    BuildBuilding,
    UpgradeBuilding,
    SoldierTraining,
    SoldierUpgrade,
    Research,
    Cure,
}

/// How a job ended.
public enum ETimeJobFinishType
{
    None,
    Immediately,
    Timeout,
    Cancel,
}

/// What a city looks like from outside.
public enum ESocialBuildingState
{
    Normal,
    Burning,
    Smoking,
}

/// How full the hospital is when a warning is sent.
public enum EHospitalCapacityPercent
{
    None,
    Seventy = 70,
    Eighty = 80,
    Ninety = 90,
    All = 100,
}

/// The age that a city has reached.
public enum EAge
{
    AGE1,
    AGE2,
    AGE3,
    AGE4,
    AGE5,
}

/// The civilization that a player lives under.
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

/// The kinds of decoration.
public enum EDecorationCategory
{
    None,
    Road,
    Normal,
}

/// Why a city stands somewhere else.
public enum ECityNotificationType
{
    None,
    SpawnByUnloadCharacter,
    TeleportByBurnDown,
}

/// What a soldier's training depends on.
public enum ETrainingConditionType
{
    Building,
    Research,
}

/// What a research depends on.
public enum EResearchConditionType
{
    Building,
    Research,
}

/// The parts of a player's combat power.
public enum EGodPowerType
{
    Building,
    Research,
    Soldier,
    Commander,
    Max,
}

/// The ground under a place of the map.
public enum ThemeType
{
    Desert,
    Forest,
}

/// Whether a troop could carry what it took.
public enum ECityLootResult
{
    Success,
    FailedTroopCargoIsFull,
}
