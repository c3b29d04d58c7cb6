namespace NetworkMessage;

/// <summary>Places a decoration.</summary>
[Message(Reply = typeof(SC_DECORATION_CREATE))]
public partial class CS_DECORATION_CREATE
{
    public int templateId;
    public short posIndex;
}

[Message]
public partial class SC_DECORATION_CREATE { public EResultCS result; }

/// <summary>Puts decorations elsewhere.</summary>
[Message(Reply = typeof(SC_DECORATION_MOVE))]
public partial class CS_DECORATION_MOVE { public List<DecorationMoveData> data; }

[Message]
public partial class SC_DECORATION_MOVE { public EResultCS result; }

/// <summary>Takes decorations back into the store.</summary>
[Message(Reply = typeof(SC_DECORATION_RETURN))]
public partial class CS_DECORATION_RETURN { public List<short> posIndex; }

[Message]
public partial class SC_DECORATION_RETURN { public EResultCS result; }

/// <summary>Owned decorations have changed.</summary>
[Message]
public partial class SC_CHANGE_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> updated; }

/// <summary>Decorations that were placed, moved or taken back.</summary>
[Message]
public partial class SC_CHANGE_DECORATION_LAYOUT_DATA
{
    public List<DecorationLayoutData> added;
    public List<DecorationMoveData> updated;
    public List<short> deleted;
}

/// <summary>The decorations that the player owns.</summary>
[Message]
public partial class SC_INIT_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> holdingData; }

/// <summary>Where decorations stand.</summary>
[Message]
public partial class SC_INIT_DECORATION_LAYOUT_DATA { public List<DecorationLayoutData> layoutData; }
