using System.Numerics;

namespace NetworkMessage;

/// <summary>Effects of skills that start to affect objects on the map.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_ADD_SKILL_EFFECT { public List<SkillEffectData> data; }

/// <summary>Plays an effect on an object.</summary>
[Message]
public partial class SC_BATTLE_EFFECT_OBJECT
{
    public int battleEffectTId;
    public long targetObjectId;
}

/// <summary>Plays an effect at a position on the map.</summary>
[Message]
public partial class SC_BATTLE_EFFECT_POSITION
{
    public int battleEffectTId;
    public Vector2 position;
}

/// <summary>Shows a text over an object, such as a boss's threat.</summary>
[Message]
public partial class SC_BATTLE_TEXT
{
    public int battleTextTId;
    public long targetObjectId;
}

/// <summary>Commanders whose skills have ended. Not used.</summary>
[Message]
public partial class SC_END_SKILL { public List<SkillEndData> data; }

/// <summary>The losers of fights, such as troops or cities.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_LOSE { public List<ObjectIdType> targetIds; }

/// <summary>The winner of a fight, such as a troop or a city.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN { public ObjectIdType winObjectId; }

/// <summary>A troop has won its fight against a city.</summary>
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN_CITY
{
    public ObjectIdType winObjectId;
    public string targetCharacterName;
    public string targetAllianceInitial;
}

/// <summary>
/// The rewards for a destroyed monster nest: those of the rally's leader, and those of the player. Not used: these rewards come by mail.
/// </summary>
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

/// <summary>Effects of skills that no longer affect objects on the map. Not used: the client only shows when an effect begins.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_REMOVE_SKILL_EFFECT { public List<SkillEffectData> data; }

/// <summary>Commanders who start to use a skill.</summary>
[Message]
public partial class SC_START_SKILL { public List<SkillStartData> data; }

/// <summary>Damage that troops have done with ordinary attacks.</summary>
[Message(IgnoreReconnect = true)]
public partial class SC_TROOP_DAMAGE { public List<DamageData> data; }

/// <summary>Soldiers that skills have healed.</summary>
[Message]
public partial class SC_TROOP_HEAL { public List<HealData> data; }

/// <summary>Shields that skills have given to troops.</summary>
[Message]
public partial class SC_TROOP_SHIELD { public List<ShieldData> data; }

/// <summary>Damage that troops have done with skills.</summary>
[Message]
public partial class SC_TROOP_SKILL_DAMAGE { public List<SkillDamageData> data; }
