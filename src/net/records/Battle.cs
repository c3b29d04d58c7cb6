namespace NetworkMessage;

/// <summary>An effect of a skill on an object of the map.</summary>
[Record]
public partial class SkillEffectData
{
    public long ownerObjectId;
    public int skillTemplateId;
    public int functionSetTemplateId;
    public int functionTemplateId;
}

/// <summary>A commander's skill starts.</summary>
[Record]
public partial class SkillStartData
{
    public long casterObjectId;
    public int commanderId;
    public bool isAwaken;
    public int skillTemplateId;
    public long targetObjectId;
}

/// <summary>A commander's skill has ended.</summary>
[Record]
public partial class SkillEndData
{
    public long casterObjectId;
    public int commanderId;
    public int skillTemplateId;
}

/// <summary>The damage that ordinary attacks have done to one object.</summary>
[Record]
public partial class DamageData
{
    public ObjectIdType targetId;
    public List<ObjectIdType> attackerIdList;
    public long damage;
    public int ragePoint;
}

/// <summary>The damage that a skill has done to one object.</summary>
[Record]
public partial class SkillDamageData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long damage;
}

/// <summary>A shield that a skill gives to one object.</summary>
[Record]
public partial class ShieldData
{
    public ObjectIdType targetId;
    public long amount;
}

/// <summary>How many soldiers a skill has healed in one troop, city or building.</summary>
[Record]
public partial class HealData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long amount;
}
