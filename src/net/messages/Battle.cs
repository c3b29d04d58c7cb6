using System.Numerics;

namespace NetworkMessage;

/// Skills that work on objects from now on.
[Message(IgnoreReconnect = true)]
public partial class SC_ADD_SKILL_EFFECT { public List<SkillEffectData> data; }

/// Plays an effect on an object.
[Message]
public partial class SC_BATTLE_EFFECT_OBJECT
{
    public int battleEffectTId;
    public long targetObjectId;
}

/// Plays an effect at a place.
[Message]
public partial class SC_BATTLE_EFFECT_POSITION
{
    public int battleEffectTId;
    public Vector2 position;
}

/// Shows a word over an object.
[Message]
public partial class SC_BATTLE_TEXT
{
    public int battleTextTId;
    public long targetObjectId;
}

/// Commanders are done with skills.
[Message]
public partial class SC_END_SKILL { public List<SkillEndData> data; }

/// Objects have lost.
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_LOSE { public List<ObjectIdType> targetIds; }

/// An object has won.
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN { public ObjectIdType winObjectId; }

/// An object has won against a city.
[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN_CITY
{
    public ObjectIdType winObjectId;
    public string targetCharacterName;
    public string targetAllianceInitial;
}

/// What a nest gave, to its leader and to the player.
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

/// Skills that no longer work on objects.
[Message(IgnoreReconnect = true)]
public partial class SC_REMOVE_SKILL_EFFECT { public List<SkillEffectData> data; }

/// Commanders begin to use skills.
[Message]
public partial class SC_START_SKILL { public List<SkillStartData> data; }

/// Blows that were struck.
[Message(IgnoreReconnect = true)]
public partial class SC_TROOP_DAMAGE { public List<DamageData> data; }

/// Soldiers healed by skills.
[Message]
public partial class SC_TROOP_HEAL { public List<HealData> data; }

/// Shields that went up.
[Message]
public partial class SC_TROOP_SHIELD { public List<ShieldData> data; }

/// Damage done by skills.
[Message]
public partial class SC_TROOP_SKILL_DAMAGE { public List<SkillDamageData> data; }
