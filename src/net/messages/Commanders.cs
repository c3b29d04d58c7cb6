using OBase.Type;

namespace NetworkMessage;

/// Spends ability points.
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

/// Takes ability points back with an item.
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE { public EResultCS result; }

/// Pays to take ability points back.
[Message(Reply = typeof(SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT))]
public partial class CS_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { public EResultCS result; }

/// Awakens a commander's last skill.
[Message(Reply = typeof(SC_COMMANDER_AWAKEN))]
public partial class CS_COMMANDER_AWAKEN { public int templateId; }

[Message]
public partial class SC_COMMANDER_AWAKEN { public EResultCS result; }

/// Raises a commander's blessing.
[Message(Reply = typeof(SC_COMMANDER_BLESSING_LEVELUP))]
public partial class CS_COMMANDER_BLESSING_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_BLESSING_LEVELUP
{
    public EResultCS result;
    public int prevLevel;
    public int currLevel;
}

/// Lets a commander help in a building.
[Message(Reply = typeof(SC_COMMANDER_DEPLOY))]
public partial class CS_COMMANDER_DEPLOY
{
    public int commanderTemplateId;
    public EBuildingType deployBuilding;
}

[Message]
public partial class SC_COMMANDER_DEPLOY { public EResultCS result; }

/// Raises a commander's grade.
[Message(Reply = typeof(SC_COMMANDER_GRADEUP))]
public partial class CS_COMMANDER_GRADEUP { public int commanderTemplateId; }

[Message]
public partial class SC_COMMANDER_GRADEUP { public EResultCS result; }

/// Gives a commander items to learn from.
[Message(Reply = typeof(SC_COMMANDER_LEVELEXP_ADD_ITEM))]
public partial class CS_COMMANDER_LEVELEXP_ADD_ITEM
{
    public int commanderTemplateId;
    public ObjectIdType itemObjectId;
    public int amount;
}

[Message]
public partial class SC_COMMANDER_LEVELEXP_ADD_ITEM { public EResultCS result; }

/// Raises one of a commander's skills; the server chooses which.
[Message(Reply = typeof(SC_COMMANDER_SKILL_LEVELUP))]
public partial class CS_COMMANDER_SKILL_LEVELUP { public int templateId; }

[Message]
public partial class SC_COMMANDER_SKILL_LEVELUP
{
    public EResultCS result;
    /// Which skill it was.
    public int index;
    public int prevLevel;
    public int currLevel;
}

/// Wakes a commander from enough statues.
[Message(Reply = typeof(SC_COMMANDER_SUMMON))]
public partial class CS_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    /// The stack of statues.
    public ObjectIdType itemObjectId;
}

[Message]
public partial class SC_COMMANDER_SUMMON
{
    public int commanderTemplateId;
    public EResultCS result;
}

/// Turns common statues into those of one commander.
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

/// Commanders that are new, changed or gone.
[Message]
public partial class SC_CHANGE_COMMANDER_DATA
{
    public SharedList<CommanderData> added;
    public SharedList<CommanderData> updated;
    public SharedList<CommanderData> deleted;
}

/// All commanders.
[Message]
public partial class SC_INIT_COMMANDER_DATA { public SharedList<CommanderData> commanders; }
