namespace DataCenter.CommanderSkillLevel;

/// What a commander's skill does at each level.
[Table(25)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(CommanderSkillId), nameof(Level)), Texts("SkillDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("CommanderSkill.Data@id")] public string CommanderSkillId { get; private set; }
    public int Level { get; private set; }
    public int GodPower { get; private set; }
    [Reference("SkillCore.Data@id")] public string? SkillId { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}
