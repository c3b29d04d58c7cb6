namespace NetworkMessage;

/// <summary>What a player pays with.</summary>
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

/// <summary>Points that a player has besides currencies.</summary>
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

/// <summary>What a reward or a cost can be.</summary>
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

/// <summary>What using an item does.</summary>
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

/// <summary>What an item can shorten.</summary>
public enum EItemAccelerateType : byte
{
    All,
    Training,
    Cure,
    Research,
    Build,
}

/// <summary>What an item can call.</summary>
public enum EItemNPCSpawnType
{
    RallyNPC,
}

/// <summary>The chests of the pub.</summary>
public enum EChestType
{
    SilverChest,
    GoldChest,
    Count,
}

/// <summary>The stores that sell for the game's own currencies.</summary>
public enum EStoreType
{
    Normal,
    VIP,
}

/// <summary>What action points were spent on.</summary>
public enum EActionPointUseReason
{
    None,
    Battle,
    Rally,
}

/// <summary>How a member earned credit.</summary>
public enum EIndividualCreditAchieveReason
{
    Building,
    Support,
    Count,
}
