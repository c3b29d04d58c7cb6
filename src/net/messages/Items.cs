using System.Numerics;

namespace NetworkMessage;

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

[Message(Reply = typeof(SC_BUFF_ITEM_USE))]
public partial class CS_BUFF_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_BUFF_ITEM_USE { public EResultCS result; }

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

[Message(Reply = typeof(SC_SELECT_ITEM_USE))]
public partial class CS_SELECT_ITEM_USE
{
    public ObjectIdType itemObjectId;
    public long amount;
    public int index;
}

[Message]
public partial class SC_SELECT_ITEM_USE
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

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

[Message(Reply = typeof(SC_VIP_POINT_RESUPPLY_BY_SELECT))]
public partial class CS_VIP_POINT_RESUPPLY_BY_SELECT
{
    public ObjectIdType selectItemOID;
    public long amount;
    public int index;
}

[Message]
public partial class SC_VIP_POINT_RESUPPLY_BY_SELECT { public EResultCS result; }

[Message]
public partial class SC_CHANGE_ITEM_DATA
{
    public List<ItemData> added;
    public List<ItemData> deleted;
}

[Message]
public partial class SC_INIT_ITEM_DATA { public List<ItemData> items; }
