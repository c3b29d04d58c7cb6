namespace DataCenter.CommanderBasicSet;

/// Commanders of troops that no player owns: which one, how strong.
[Table(21)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Reference("CommanderBasic.Data@id")] public string CommanderBasicId { get; private set; }
    public int Level { get; private set; }
    public int Grade { get; private set; }
    public int? Skill1Level { get; private set; }
    public int? Skill2Level { get; private set; }
    public int? Skill3Level { get; private set; }
    public int? Skill4Level { get; private set; }
    public int? Skill5Level { get; private set; }
    public int? Skill6Level { get; private set; }
    public int? Skill7Level { get; private set; }
    public int? Skill8Level { get; private set; }
    public int? Skill9Level { get; private set; }
    public int? Skill10Level { get; private set; }
    public int? Skill11Level { get; private set; }
    public int? Skill12Level { get; private set; }
    public bool? SkillAwaken { get; private set; }
    [Asset] public string? ProfileImagePath { get; private set; }
}
