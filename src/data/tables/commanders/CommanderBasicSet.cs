/*
 * Each row fixes one ready-made commander: a reference to his `CommanderBasic` row, plus the
 * level, grade and skill levels that a player's record would otherwise supply. Rows have a string
 * key and no integer index.
 */
namespace DataCenter.CommanderBasicSet;

/// <summary>The commanders of troops that no player owns, with their level and skills.</summary>
[Table(21)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Reference("CommanderBasic.Data@id")] public partial string CommanderBasicId { get; }
    public partial int Level { get; }
    public partial int Grade { get; }
    /// <summary>
    /// Skill levels lie in separate nullable columns, not in a list, so code that walks them must
    /// name each column and allow for null.
    /// </summary>
    public partial int? Skill1Level { get; }
    public partial int? Skill2Level { get; }
    public partial int? Skill3Level { get; }
    public partial int? Skill4Level { get; }
    public partial int? Skill5Level { get; }
    public partial int? Skill6Level { get; }
    public partial int? Skill7Level { get; }
    public partial int? Skill8Level { get; }
    public partial int? Skill9Level { get; }
    public partial int? Skill10Level { get; }
    public partial int? Skill11Level { get; }
    public partial int? Skill12Level { get; }
    public partial bool? SkillAwaken { get; }
    [Asset] public partial string? ProfileImagePath { get; }
}
