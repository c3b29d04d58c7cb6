namespace NetworkMessage;

[Record]
public partial class SkillEffectData
{
    public long ownerObjectId;
    public int skillTemplateId;
    public int functionSetTemplateId;
    public int functionTemplateId;
}

[Record]
public partial class SkillStartData
{
    public long casterObjectId;
    public int commanderId;
    public bool isAwaken;
    public int skillTemplateId;
    public long targetObjectId;
}

[Record]
public partial class SkillEndData
{
    public long casterObjectId;
    public int commanderId;
    public int skillTemplateId;
}

[Record]
public partial class DamageData
{
    public ObjectIdType targetId;
    public List<ObjectIdType> attackerIdList;
    public long damage;
    public int ragePoint;
}

[Record]
public partial class SkillDamageData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long damage;
}

[Record]
public partial class ShieldData
{
    public ObjectIdType targetId;
    public long amount;
}

[Record]
public partial class HealData
{
    public ObjectIdType targetId;
    public int skillTemplateId;
    public long amount;
}
