using OBase.Type;

namespace NetworkMessage;

/// <summary>Spends ability points.</summary>
[Message]
public partial class CS_COMMANDER_ABILITY_LEVELUP
{
    public int commanderTemplateId;
    public int abilityTemplateId;
}

[Message]
public partial class SC_COMMANDER_ABILITY_LEVELUP
{
    public EResultCS result;
    public int abilityTemplateId;
    public int abilityLevel;
}

/// <summary>Takes ability points back with an item.</summary>
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE { public EResultCS result; }

/// <summary>Pays to take ability points back.</summary>
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public EResultCS result; }

/// <summary>Awakens a commander's last skill.</summary>
[Message(Reply = typeof(SC_COMMANDER_AWAKEN))]
public partial class CS_COMMANDER_AWAKEN { public int templateId; }

[Message]
public partial class SC_COMMANDER_AWAKEN { public EResultCS result; }

/// <summary>Raises a commander's blessing.</summary>
[Message(Reply = typeof(SC_COMMANDER_BLESSING_LEVELUP))]
public partial class CS_COMMANDER_BLESSING_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_BLESSING_LEVELUP
{
    public EResultCS result;
    public int prevLevel;
    public int currLevel;
}

/// <summary>Lets a commander help in a building.</summary>
[Message(Reply = typeof(SC_COMMANDER_DEPLOY))]
public partial class CS_COMMANDER_DEPLOY
{
    public int commanderTemplateId;
    public EBuildingType deployBuilding;
}

[Message]
public partial class SC_COMMANDER_DEPLOY { public EResultCS result; }

/// <summary>Raises a commander's grade.</summary>
[Message(Reply = typeof(SC_COMMANDER_GRADEUP))]
public partial class CS_COMMANDER_GRADEUP { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_GRADEUP { public EResultCS result; }

/// <summary>Gives a commander items to learn from.</summary>
[Message(Reply = typeof(SC_COMMANDER_LEVELEXP_ADD_ITEM))]
public partial class CS_COMMANDER_LEVELEXP_ADD_ITEM
{
    public int commanderTemplateId;
    public ObjectIdType itemObjectId;
    public int amount;
}

[Message]
public partial class SC_COMMANDER_LEVELEXP_ADD_ITEM { public EResultCS result; }

/// <summary>Raises one of a commander's skills; the server chooses which.</summary>
[Message(Reply = typeof(SC_COMMANDER_SKILL_LEVELUP))]
public partial class CS_COMMANDER_SKILL_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_SKILL_LEVELUP
{
    public EResultCS result;
    /// <summary>Which skill it was.</summary>
    public int index;
    public int prevLevel;
    public int currLevel;
}

/// <summary>Wakes a commander from enough statues.</summary>
[Message(Reply = typeof(SC_COMMANDER_SUMMON))]
public partial class CS_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    /// <summary>The stack of statues.</summary>
    public ObjectIdType itemObjectId;
}

[Message]
public partial class SC_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    public EResultCS result;
}

/// <summary>Turns common statues into those of one commander.</summary>
[Message(Reply = typeof(SC_STATUE_EXCHANGE))]
public partial class CS_STATUE_EXCHANGE
{
    public int commanderTemplateId;
    public ObjectIdType commonStatueId;
    public int exchangeTemplateId;
}

[Message]
public partial class SC_STATUE_EXCHANGE
{
    public EResultCS result;
    public long addedAmount;
}

/// <summary>Commanders that are new, changed or gone.</summary>
[Message]
public partial class SC_CHANGE_COMMANDER_DATA
{
    public SharedList<CommanderData> added;
    public SharedList<CommanderData> updated;
    public SharedList<CommanderData> deleted;
}

/// <summary>All commanders.</summary>
[Message]
public partial class SC_INIT_COMMANDER_DATA { public SharedList<CommanderData> commanders; }
