namespace NetworkMessage;

[Message(Reply = typeof(SC_DECORATION_CREATE))]
public partial class CS_DECORATION_CREATE
{
    public int templateId;
    public short posIndex;
}

[Message]
public partial class SC_DECORATION_CREATE { public EResultCS result; }

[Message(Reply = typeof(SC_DECORATION_MOVE))]
public partial class CS_DECORATION_MOVE { public List<DecorationMoveData> data; }

[Message]
public partial class SC_DECORATION_MOVE { public EResultCS result; }

[Message(Reply = typeof(SC_DECORATION_RETURN))]
public partial class CS_DECORATION_RETURN { public List<short> posIndex; }

[Message]
public partial class SC_DECORATION_RETURN { public EResultCS result; }

[Message]
public partial class SC_CHANGE_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> updated; }

[Message]
public partial class SC_CHANGE_DECORATION_LAYOUT_DATA
{
    public List<DecorationLayoutData> added;
    public List<DecorationMoveData> updated;
    public List<short> deleted;
}

[Message]
public partial class SC_INIT_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> holdingData; }

[Message]
public partial class SC_INIT_DECORATION_LAYOUT_DATA { public List<DecorationLayoutData> layoutData; }
