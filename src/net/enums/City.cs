namespace NetworkMessage;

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

public enum EBuildingUpdateReason
{
    Upgrade,
    Move,
    None,
}

public enum ETimeJobType
{
    BuildBuilding,
    UpgradeBuilding,
    SoldierTraining,
    SoldierUpgrade,
    Research,
    Cure,
}

public enum ETimeJobFinishType
{
    None,
    Immediately,
    Timeout,
    Cancel,
}

public enum ESocialBuildingState
{
    Normal,
    Burning,
    Smoking,
}

public enum EHospitalCapacityPercent
{
    None,
    Seventy = 70,
    Eighty = 80,
    Ninety = 90,
    All = 100,
}

public enum EAge
{
    AGE1,
    AGE2,
    AGE3,
    AGE4,
    AGE5,
}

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

public enum EDecorationCategory
{
    None,
    Road,
    Normal,
}

public enum ECityNotificationType
{
    None,
    SpawnByUnloadCharacter,
    TeleportByBurnDown,
}

public enum ETrainingConditionType
{
    Building,
    Research,
}

public enum EResearchConditionType
{
    Building,
    Research,
}

public enum EGodPowerType
{
    Building,
    Research,
    Soldier,
    Commander,
    Max,
}

public enum ThemeType
{
    Desert,
    Forest,
}

public enum ECityLootResult
{
    Success,
    FailedTroopCargoIsFull,
}
