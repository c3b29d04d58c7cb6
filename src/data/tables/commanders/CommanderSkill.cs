namespace DataCenter.CommanderSkill;

/// Skills of commanders: active or passive, and what an awakening changes.
[Table(24)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("SkillName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ESkillType SkillType { get; private set; }
    public ESkillAwakenType AwakenType { get; private set; }
    [Reference("CommanderSkill.Data@id")] public string? ChangeCommanderSkillId { get; private set; }
    [Reference("CommanderSkillLevel.Data@id")] public string? ChangeCommanderSkillLevelId { get; private set; }
    public string Icon { get; private set; }
}
