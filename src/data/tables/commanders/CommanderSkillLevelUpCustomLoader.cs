namespace DataCenter.CustomLoader;

public sealed partial class CommanderSkillLevelUpCustomLoader
{
    public static string ToSkillLevelUpId(int totalSkillLevelUpCount) => $"Skill_LevelUp{totalSkillLevelUpCount}";

    /// <summary>The price of the so-manieth skill level of a commander; null when there is none left to buy.</summary>
    public CommanderSkillLevelUp.DataNode? GetSkillLevelUpNode(int totalSkillLevelUpCount) =>
        Loader.Root.GetDataNode(ToSkillLevelUpId(totalSkillLevelUpCount));
}
