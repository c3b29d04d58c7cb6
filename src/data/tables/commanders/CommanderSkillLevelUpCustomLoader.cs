namespace DataCenter.CustomLoader;

public sealed partial class CommanderSkillLevelUpCustomLoader
{
    public static string ToSkillLevelUpId(int totalSkillLevelUpCount) => $"Skill_LevelUp{totalSkillLevelUpCount}";

    /// <summary>
    /// Returns the price of a commander's next skill level; null when there is none left to buy. `totalSkillLevelUpCount` is how many
    /// levels of all his skills he has then bought, with this one.
    /// </summary>
    public CommanderSkillLevelUp.DataNode? GetSkillLevelUpNode(int totalSkillLevelUpCount) =>
        Loader.Root.GetDataNode(ToSkillLevelUpId(totalSkillLevelUpCount));
}
