using System.Numerics;

namespace NetworkMessage;

/// <summary>Buys items that shorten a job and uses them at once.</summary>
[Message(Reply = typeof(SC_ACCELERATE_GOODS_BUY_AND_USE))]
public partial class CS_ACCELERATE_GOODS_BUY_AND_USE
{
    public ObjectIdType timeJobOID;
    public int goodsTID;
    public int amount;
}

[Message]
public partial class SC_ACCELERATE_GOODS_BUY_AND_USE
{
    public EResultCS result;
    public ObjectIdType timeJobOID;
}

/// <summary>Shortens a job with items from boxes whose content the player chooses.</summary>
[Message(Reply = typeof(SC_ACCELERATE_RESUPPLY_BY_SELECT))]
public partial class CS_ACCELERATE_RESUPPLY_BY_SELECT
{
    public ObjectIdType timeJobOID;
    public ObjectIdType selectItemOID;
    public long amount;
    public int index;
}

[Message]
public partial class SC_ACCELERATE_RESUPPLY_BY_SELECT
{
    public EResultCS result;
    public ObjectIdType timeJobOID;
}

/// <summary>Opens boxes in the inventory.</summary>
[Message(Reply = typeof(SC_BOX_ITEM_USE))]
public partial class CS_BOX_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
}

[Message]
public partial class SC_BOX_ITEM_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Uses an item that gives a bonus for a time.</summary>
[Message(Reply = typeof(SC_BUFF_ITEM_USE))]
public partial class CS_BUFF_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BUFF_ITEM_USE { public EResultCS result; }

/// <summary>Uses items with an immediate effect.</summary>
[Message(Reply = typeof(SC_ITEM_USE))]
public partial class CS_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
}

[Message]
public partial class SC_ITEM_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Takes a resource from boxes whose content the player chooses.</summary>
[Message(Reply = typeof(SC_RESOURCE_RESUPPLY_BY_SELECT))]
public partial class CS_RESOURCE_RESUPPLY_BY_SELECT
{
    public ObjectIdType selectItemOID;
    public long amount;
    public int index;
}

[Message]
public partial class SC_RESOURCE_RESUPPLY_BY_SELECT
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Buys items that contain a resource and opens them at once.</summary>
[Message(Reply = typeof(SC_REWARD_GOODS_BUY_AND_USE))]
public partial class CS_REWARD_GOODS_BUY_AND_USE
{
    public int goodsTID;
    public int amount;
}

[Message]
public partial class SC_REWARD_GOODS_BUY_AND_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Opens boxes whose content the player chooses.</summary>
[Message(Reply = typeof(SC_SELECT_ITEM_USE))]
public partial class CS_SELECT_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
    /// <summary>The number of the chosen content, counted from 1.</summary>
    public int index;
}

[Message]
public partial class SC_SELECT_ITEM_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Moves the city to another place on the map.</summary>
[Message(Reply = typeof(SC_TELEPORT_ITEM_USE))]
public partial class CS_TELEPORT_ITEM_USE
{
    public int itemTemplateId;
    public Vector2 position;
    public bool byInstant;
}

[Message]
public partial class SC_TELEPORT_ITEM_USE
{
    public EResultCS result;
    public Vector2 position;
}

/// <summary>Buys items that give VIP points and uses them at once.</summary>
[Message(Reply = typeof(SC_VIP_GOODS_BUY_AND_USE))]
public partial class CS_VIP_GOODS_BUY_AND_USE
{
    public int goodsTID;
    public int amount;
}

[Message]
public partial class SC_VIP_GOODS_BUY_AND_USE
{
    public EResultCS result;
    public long accumulatedVipPoint;
}

/// <summary>Uses items that give VIP points.</summary>
[Message(Reply = typeof(SC_VIP_POINT_ITEM_USE))]
public partial class CS_VIP_POINT_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
}

[Message]
public partial class SC_VIP_POINT_ITEM_USE
{
    public EResultCS result;
    public long accumulatedVipPoint;
}

/// <summary>Takes VIP points from boxes whose content the player chooses.</summary>
[Message(Reply = typeof(SC_VIP_POINT_RESUPPLY_BY_SELECT))]
public partial class CS_VIP_POINT_RESUPPLY_BY_SELECT
{
    public ObjectIdType selectItemOID;
    public long amount;
    public int index;
}

[Message]
public partial class SC_VIP_POINT_RESUPPLY_BY_SELECT { public EResultCS result; }

/// <summary>Items that were added or removed. The amounts are differences, not the new totals.</summary>
[Message]
public partial class SC_CHANGE_ITEM_DATA
{
    public List<ItemData> added;
    public List<ItemData> deleted;
}

/// <summary>All items in the player's inventory.</summary>
[Message]
public partial class SC_INIT_ITEM_DATA { public List<ItemData> items; }
