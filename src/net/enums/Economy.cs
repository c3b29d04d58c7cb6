namespace NetworkMessage;

/// What a player pays with.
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

/// Points that a player has besides currencies.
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

/// What a reward or a cost can be.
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

/// How rare a commander is.
public enum ERarityType
{
    Normal,
    Legend,
    Myth,
    Supreme,
}

/// The tabs of the inventory.
public enum EItemInventoryCategory
{
    Resource,
    Accelerate,
    Buff,
    Etc,
}

/// What using an item does.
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

/// How rare an item is.
public enum EItemRarity
{
    Lowest,
    Normal,
    Legend,
    Myth,
    Supreme,
}

/// What an item can shorten.
public enum EItemAccelerateType : byte
{
    All,
    Training,
    Cure,
    Research,
    Build,
}

/// What an item can call.
public enum EItemNPCSpawnType
{
    RallyNPC,
}

/// The chests of the pub.
public enum EChestType
{
    SilverChest,
    GoldChest,
    Count,
}

/// The stores that sell for the game's own currencies.
public enum EStoreType
{
    Normal,
    VIP,
}

/// What action points were spent on.
public enum EActionPointUseReason
{
    None,
    Battle,
    Rally,
}

/// How a member earned credit.
public enum EIndividualCreditAchieveReason
{
    Building,
    Support,
    Count,
}
