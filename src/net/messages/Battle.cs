using System.Numerics;

namespace NetworkMessage;

[Message(IgnoreReconnect = true)]
public partial class SC_ADD_SKILL_EFFECT { public List<SkillEffectData> data; }

[Message]
public partial class SC_BATTLE_EFFECT_OBJECT
{
    public int battleEffectTId;
    public long targetObjectId;
}

[Message]
public partial class SC_BATTLE_EFFECT_POSITION
{
    public int battleEffectTId;
    public Vector2 position;
}

[Message]
public partial class SC_BATTLE_TEXT
{
    public int battleTextTId;
    public long targetObjectId;
}

[Message]
public partial class SC_END_SKILL { public List<SkillEndData> data; }

[Message]
public partial class SC_FIELD_OBJECT_BATTLE_LOSE { public List<ObjectIdType> targetIds; }

[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN { public ObjectIdType winObjectId; }

[Message]
public partial class SC_FIELD_OBJECT_BATTLE_WIN_CITY
{
    public ObjectIdType winObjectId;
    public string targetCharacterName;
    public string targetAllianceInitial;
}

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

[Message(IgnoreReconnect = true)]
public partial class SC_REMOVE_SKILL_EFFECT { public List<SkillEffectData> data; }

[Message]
public partial class SC_START_SKILL { public List<SkillStartData> data; }

[Message(IgnoreReconnect = true)]
public partial class SC_TROOP_DAMAGE { public List<DamageData> data; }

[Message]
public partial class SC_TROOP_HEAL { public List<HealData> data; }

[Message]
public partial class SC_TROOP_SHIELD { public List<ShieldData> data; }

[Message]
public partial class SC_TROOP_SKILL_DAMAGE { public List<SkillDamageData> data; }
