using System.Numerics;

namespace NetworkMessage;

/// <summary>Skills that work on objects from now on.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_ADD_SKILL_EFFECT { public List<SkillEffectData> data; }

/// <summary>Plays an effect on an object.</summary>
[Message]
public partial class SC_BATTLE_EFFECT_OBJECT
{
    public int battleEffectTId;
    public long targetObjectId;
}

/// <summary>Plays an effect at a place.</summary>
[Message]
public partial class SC_BATTLE_EFFECT_POSITION
{
    public int battleEffectTId;
    public Vector2 position;
}

/// <summary>Shows a word over an object.</summary>
[Message]
public partial class SC_BATTLE_TEXT
{
    public int battleTextTId;
    public long targetObjectId;
}

/// <summary>Commanders are done with skills.</summary>
[Message]
public partial class SC_END_SKILL { public List<SkillEndData> data; }

/// <summary>Objects have lost.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_LOSE { public List<ObjectIdType> targetIds; }

/// <summary>An object has won.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN { public ObjectIdType winObjectId; }

/// <summary>An object has won against a city.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN_CITY
{
    public ObjectIdType winObjectId;
    public string targetCharacterName;
    public string targetAllianceInitial;
}

/// <summary>What a nest gave, to its leader and to the player.</summary>
[Message]
public partial class SC_MONSTER_NEST_REWARD_TEMP
{
    public bool isLeader;
    public List<StuffData> leaderReward;
    public int rank;
    public int participants;
    public long contribution;
    public bool isRankReward;
    public List<StuffData> personalReward;
}

/// <summary>Skills that no longer work on objects.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_REMOVE_SKILL_EFFECT { public List<SkillEffectData> data; }

/// <summary>Commanders begin to use skills.</summary>
[Message]
public partial class SC_START_SKILL { public List<SkillStartData> data; }

/// <summary>Blows that were struck.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_TROOP_DAMAGE { public List<DamageData> data; }

/// <summary>Soldiers healed by skills.</summary>
[Message]
public partial class SC_TROOP_HEAL { public List<HealData> data; }

/// <summary>Shields that went up.</summary>
[Message]
public partial class SC_TROOP_SHIELD { public List<ShieldData> data; }

/// <summary>Damage done by skills.</summary>
[Message]
public partial class SC_TROOP_SKILL_DAMAGE { public List<SkillDamageData> data; }
