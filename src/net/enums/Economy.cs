namespace NetworkMessage;

public enum ECurrencyType
{
    Food,
    Wood,
    Stone,
    Gold,
    Gem,
    Gem_Free,
    IndividualCredit,
    Count,
}

public enum EPointType
{
    ActionPoint,
    DailyQuestPoint,
    CureSupportPoint,
    MonsterSpawnToken,
    AllianceFundingRemainCount,
    GemFundingCount,
    ActionPointBuy,
    ActionPointFreeChargeCount,
    LowPubMileage,
    HighPubMileage,
    DailyGodMileage,
    Count,
}

public enum EStuffType
{
    None,
    Currency,
    Item,
    Commander,
    Gacha,
    Box,
    Select,
    AllianceCurrency,
    Point,
    Soldier,
    AllianceGift,
    CivilizationReward,
}

public enum ERarityType
{
    Normal,
    Legend,
    Myth,
    Supreme,
}

public enum EItemInventoryCategory
{
    Resource,
    Accelerate,
    Buff,
    Etc,
}

public enum EItemType
{
    Material,
    Accelerate,
    Buff,
    Reward,
    Statue,
    Star,
    Teleport,
    NPCSpawn,
    ChangeCivilization,
    BattlePass,
    GrowthFundUnlock,
    RemoveFog,
}

public enum EItemRarity
{
    Lowest,
    Normal,
    Legend,
    Myth,
    Supreme,
}

public enum EItemAccelerateType : byte
{
    All,
    Training,
    Cure,
    Research,
    Build,
}

public enum EItemNPCSpawnType
{
    RallyNPC,
}

public enum EChestType
{
    SilverChest,
    GoldChest,
    Count,
}

public enum EStoreType
{
    Normal,
    VIP,
}

public enum EActionPointUseReason
{
    None,
    Battle,
    Rally,
}

public enum EIndividualCreditAchieveReason
{
    Building,
    Support,
    Count,
}
