namespace DataCenter.CustomLoader;

public sealed partial class CommanderSkillLevelUpCustomLoader
{
    public static string ToSkillLevelUpId(int totalSkillLevelUpCount) => $"Skill_LevelUp{totalSkillLevelUpCount}";

    /// <summary>
    /// Returns the price of a commander's next skill level. The levels of all his skills are counted together. Null when there is none left
    /// to buy.
    /// </summary>
    public CommanderSkillLevelUp.DataNode? GetSkillLevelUpNode(int totalSkillLevelUpCount) =>
        Loader.Root.GetDataNode(ToSkillLevelUpId(totalSkillLevelUpCount));
}
