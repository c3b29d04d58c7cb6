namespace DataCenter.CommanderBasic;

/// The commanders: rarity, portraits, skills, ability trees and blessing.
[Table(19)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("CommanderName", "CommanderSubName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ERarityType Rarity { get; private set; }
    public int DisplayOrder { get; private set; }
    public int GodPower { get; private set; }
    public int RagePoint { get; private set; }
    public bool UseAble { get; private set; }
    public int? OpenNeedDate { get; private set; }
    public int SummonNeedStatueAmount { get; private set; }
    public int OverlapRewardStatueAmount { get; private set; }
    public int AbilityUnlockLevel { get; private set; }
    public string FacePortraitPath { get; private set; }
    public string? BustPortraitPath { get; private set; }
    [Asset] public string? FullPortraitPath { get; private set; }
    [Asset] public string BackgroundImagePath { get; private set; }
    public string? FullTemplatePath { get; private set; }
    public string AnimationKey { get; private set; }
    [Reference("CommanderBlessing.Data@id")] public string BlessingId { get; private set; }
    public ECivilizationType CivilizationId { get; private set; }
    public StatueDataNode StatueDataNode { get; private set; }
    public CommonStatueDataNode? CommonStatueDataNode { get; private set; }
    public AbilityGroupNode[] AbilityGroupList { get; private set; }
    public SkillNode[] SkillList { get; private set; }
    public AwakenSkillNode? AwakenSkillNode { get; private set; }
}

[Row]
public sealed partial class StatueDataNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
}

[Row]
public sealed partial class CommonStatueDataNode
{
    public EStuffType? StuffType { get; private set; }
    public string? StuffId { get; private set; }
}

[Row]
public sealed partial class AbilityGroupNode
{
    public EAbilityCategory AbilityCategory { get; private set; }
    [Reference("CommanderAbilityGroup.Data@id")] public string AbilityGroupId { get; private set; }
}

[Row]
public sealed partial class SkillNode
{
    public int Index { get; private set; }
    [Reference("CommanderSkill.Data@id")] public string SkillId { get; private set; }
    public int SkillNeedGrade { get; private set; }
}

[Row]
public sealed partial class AwakenSkillNode
{
    [Reference("CommanderSkill.Data@id")] public string AwakenSkillId { get; private set; }
}
