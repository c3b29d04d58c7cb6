namespace NetworkMessage;

/// Places a decoration.
[Message(Reply = typeof(SC_DECORATION_CREATE))]
public partial class CS_DECORATION_CREATE
{
    public int templateId;
    public short posIndex;
}

[Message]
public partial class SC_DECORATION_CREATE { public EResultCS result; }

/// Puts decorations elsewhere.
[Message(Reply = typeof(SC_DECORATION_MOVE))]
public partial class CS_DECORATION_MOVE { public List<DecorationMoveData> data; }

[Message]
public partial class SC_DECORATION_MOVE { public EResultCS result; }

/// Takes decorations back into the store.
[Message(Reply = typeof(SC_DECORATION_RETURN))]
public partial class CS_DECORATION_RETURN { public List<short> posIndex; }

[Message]
public partial class SC_DECORATION_RETURN { public EResultCS result; }

/// Owned decorations have changed.
[Message]
public partial class SC_CHANGE_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> updated; }

/// Decorations that were placed, moved or taken back.
[Message]
public partial class SC_CHANGE_DECORATION_LAYOUT_DATA
{
    public List<DecorationLayoutData> added;
    public List<DecorationMoveData> updated;
    public List<short> deleted;
}

/// The decorations that the player owns.
[Message]
public partial class SC_INIT_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> holdingData; }

/// Where decorations stand.
[Message]
public partial class SC_INIT_DECORATION_LAYOUT_DATA { public List<DecorationLayoutData> layoutData; }
