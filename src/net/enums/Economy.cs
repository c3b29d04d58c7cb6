namespace NetworkMessage;

/// <summary>The currencies of a player.</summary>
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

/// <summary>The kinds of points that a player has, besides currencies.</summary>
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

/// <summary>The kinds of things that can be a reward or a price.</summary>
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

/// <summary>How rare a commander is.</summary>
public enum ERarityType
{
    Normal,
    Legend,
    Myth,
    Supreme,
}

/// <summary>The tabs of the inventory.</summary>
public enum EItemInventoryCategory
{
    Resource,
    Accelerate,
    Buff,
    Etc,
}

/// <summary>The effects that an item can have when it is used.</summary>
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

/// <summary>How rare an item is.</summary>
public enum EItemRarity
{
    Lowest,
    Normal,
    Legend,
    Myth,
    Supreme,
}

/// <summary>The kinds of job that an item can shorten.</summary>
public enum EItemAccelerateType : byte
{
    All,
    Training,
    Cure,
    Research,
    Build,
}

/// <summary>The enemies that an item can put on the map.</summary>
public enum EItemNPCSpawnType
{
    RallyNPC,
}

/// <summary>The chests that are sold in the pub.</summary>
public enum EChestType
{
    SilverChest,
    GoldChest,
    Count,
}

/// <summary>The stores in which the player pays with the game's currencies.</summary>
public enum EStoreType
{
    Normal,
    VIP,
}

/// <summary>What the player has spent action points on.</summary>
public enum EActionPointUseReason
{
    None,
    Battle,
    Rally,
}

/// <summary>How a member has earned alliance credit.</summary>
public enum EIndividualCreditAchieveReason
{
    Building,
    Support,
    Count,
}
