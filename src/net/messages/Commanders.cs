using OBase.Type;

namespace NetworkMessage;

/// <summary>Spends ability points on one of a commander's abilities.</summary>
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

/// <summary>Resets a commander's abilities with an item, which gives the ability points back.</summary>
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE { public EResultCS result; }

/// <summary>Resets a commander's abilities for gems, which gives the ability points back.</summary>
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public EResultCS result; }

/// <summary>Awakens a commander whose skills all have the highest level. This adds a skill or replaces one.</summary>
[Message(Reply = typeof(SC_COMMANDER_AWAKEN))]
public partial class CS_COMMANDER_AWAKEN { public int templateId; }

[Message]
public partial class SC_COMMANDER_AWAKEN { public EResultCS result; }

/// <summary>Raises the level of a commander's blessing.</summary>
[Message(Reply = typeof(SC_COMMANDER_BLESSING_LEVELUP))]
public partial class CS_COMMANDER_BLESSING_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_BLESSING_LEVELUP
{
    public EResultCS result;
    public int prevLevel;
    public int currLevel;
}

/// <summary>Assigns a commander to a building, which gets a bonus.</summary>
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

/// <summary>Gives a commander experience with items.</summary>
[Message(Reply = typeof(SC_COMMANDER_LEVELEXP_ADD_ITEM))]
public partial class CS_COMMANDER_LEVELEXP_ADD_ITEM
{
    public int commanderTemplateId;
    public ObjectIdType itemObjectId;
    public int amount;
}

[Message]
public partial class SC_COMMANDER_LEVELEXP_ADD_ITEM { public EResultCS result; }

/// <summary>Raises the level of one of the commander's skills, which the server chooses.</summary>
[Message(Reply = typeof(SC_COMMANDER_SKILL_LEVELUP))]
public partial class CS_COMMANDER_SKILL_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_SKILL_LEVELUP
{
    public EResultCS result;
    /// <summary>The number of the skill whose level was raised.</summary>
    public int index;
    public int prevLevel;
    public int currLevel;
}

/// <summary>Gives the player a new commander in exchange for statues of that commander.</summary>
[Message(Reply = typeof(SC_COMMANDER_SUMMON))]
public partial class CS_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    /// <summary>The item to exchange: statues of that commander.</summary>
    public ObjectIdType itemObjectId;
}

[Message]
public partial class SC_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    public EResultCS result;
}

/// <summary>Exchanges common statues for statues of one commander.</summary>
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

/// <summary>Commanders that were added, changed or removed.</summary>
[Message]
public partial class SC_CHANGE_COMMANDER_DATA
{
    public SharedList<CommanderData> added;
    public SharedList<CommanderData> updated;
    public SharedList<CommanderData> deleted;
}

/// <summary>All commanders of the player.</summary>
[Message]
public partial class SC_INIT_COMMANDER_DATA { public SharedList<CommanderData> commanders; }
