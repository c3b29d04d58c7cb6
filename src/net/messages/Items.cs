using System.Numerics;

namespace NetworkMessage;

/// Buys items that shorten a job and uses them at once.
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

/// Shortens a job with items that let the player choose.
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

/// Opens boxes.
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

/// Uses an item that helps for a while.
[Message(Reply = typeof(SC_BUFF_ITEM_USE))]
public partial class CS_BUFF_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BUFF_ITEM_USE { public EResultCS result; }

/// Uses items that work at once.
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

/// Takes a resource from items that let the player choose.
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

/// Buys a resource and takes it at once.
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

/// Uses items that let the player choose.
[Message(Reply = typeof(SC_SELECT_ITEM_USE))]
public partial class CS_SELECT_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
    /// The chosen entry, counted from 1.
    public int index;
}

[Message]
public partial class SC_SELECT_ITEM_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// Moves the city to another place on the map.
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

/// Buys items that give VIP points and uses them at once.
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

/// Uses items that give VIP points.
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

/// Takes VIP points from items that let the player choose.
[Message(Reply = typeof(SC_VIP_POINT_RESUPPLY_BY_SELECT))]
public partial class CS_VIP_POINT_RESUPPLY_BY_SELECT
{
    public ObjectIdType selectItemOID;
    public long amount;
    public int index;
}

[Message]
public partial class SC_VIP_POINT_RESUPPLY_BY_SELECT { public EResultCS result; }

/// Items that came and went. The amounts are the difference, not what is left.
[Message]
public partial class SC_CHANGE_ITEM_DATA
{
    public List<ItemData> added;
    public List<ItemData> deleted;
}

/// The whole inventory.
[Message]
public partial class SC_INIT_ITEM_DATA { public List<ItemData> items; }
