namespace NetworkMessage;

/// <summary>Places a decoration in the city.</summary>
[Message(Reply = typeof(SC_DECORATION_CREATE))]
public partial class CS_DECORATION_CREATE
{
    public int templateId;
    public short posIndex;
}

[Message]
public partial class SC_DECORATION_CREATE { public EResultCS result; }

/// <summary>Moves decorations within the city.</summary>
[Message(Reply = typeof(SC_DECORATION_MOVE))]
public partial class CS_DECORATION_MOVE { public List<DecorationMoveData> data; }

[Message]
public partial class SC_DECORATION_MOVE { public EResultCS result; }

/// <summary>Removes decorations from the city. The player keeps them.</summary>
[Message(Reply = typeof(SC_DECORATION_RETURN))]
public partial class CS_DECORATION_RETURN { public List<short> posIndex; }

[Message]
public partial class SC_DECORATION_RETURN { public EResultCS result; }

/// <summary>The numbers of decorations that the player owns have changed.</summary>
[Message]
public partial class SC_CHANGE_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> updated; }

/// <summary>Decorations in the city that were placed, moved or removed.</summary>
[Message]
public partial class SC_CHANGE_DECORATION_LAYOUT_DATA
{
    public List<DecorationLayoutData> added;
    public List<DecorationMoveData> updated;
    public List<short> deleted;
}

/// <summary>The number of decorations that the player owns, by kind.</summary>
[Message]
public partial class SC_INIT_DECORATION_HOLDING_DATA { public List<DecorationHoldingData> holdingData; }

/// <summary>The positions of the decorations in the city.</summary>
[Message]
public partial class SC_INIT_DECORATION_LAYOUT_DATA { public List<DecorationLayoutData> layoutData; }
