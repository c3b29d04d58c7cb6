namespace NetworkMessage;

/// <summary>A skill that works on an object.</summary>
[Record]
public partial class SkillEffectData
{
    public long ownerObjectId;
    public int skillTemplateId;
    public int functionSetTemplateId;
    public int functionTemplateId;
}

/// <summary>A commander begins to use a skill.</summary>
[Record]
public partial class SkillStartData
{
    public long casterObjectId;
    public int commanderId;
    public bool isAwaken;
    public int skillTemplateId;
    public long targetObjectId;
}

/// <summary>A commander is done with a skill.</summary>
[Record]
public partial class SkillEndData
{
    public long casterObjectId;
    public int commanderId;
    public int skillTemplateId;
}

/// <summary>Blows against one object.</summary>
[Record]
public partial class DamageData
{
    public ObjectIdType targetId;
    public List<ObjectIdType> attackerIdList;
    public long damage;
    public int ragePoint;
}

/// <summary>A skill's damage to one object.</summary>
[Record]
public partial class SkillDamageData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long damage;
}

/// <summary>A shield around one object.</summary>
[Record]
public partial class ShieldData
{
    public ObjectIdType targetId;
    public long amount;
}

/// <summary>A skill's healing of one object.</summary>
[Record]
public partial class HealData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long amount;
}
