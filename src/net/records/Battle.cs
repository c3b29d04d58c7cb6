namespace NetworkMessage;

/// A skill that works on an object.
[Record]
public partial class SkillEffectData
{
    public long ownerObjectId;
    public int skillTemplateId;
    public int functionSetTemplateId;
    public int functionTemplateId;
}

/// A commander begins to use a skill.
[Record]
public partial class SkillStartData
{
    public long casterObjectId;
    public int commanderId;
    public bool isAwaken;
    public int skillTemplateId;
    public long targetObjectId;
}

/// A commander is done with a skill.
[Record]
public partial class SkillEndData
{
    public long casterObjectId;
    public int commanderId;
    public int skillTemplateId;
}

/// Blows against one object.
[Record]
public partial class DamageData
{
    public ObjectIdType targetId;
    public List<ObjectIdType> attackerIdList;
    public long damage;
    public int ragePoint;
}

/// A skill's damage to one object.
[Record]
public partial class SkillDamageData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long damage;
}

/// A shield around one object.
[Record]
public partial class ShieldData
{
    public ObjectIdType targetId;
    public long amount;
}

/// A skill's healing of one object.
[Record]
public partial class HealData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long amount;
}
