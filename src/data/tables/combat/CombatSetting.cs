/*
 * Wraps a single required node whose list holds the settings, each a float found by its enum key
 * or its number.
 */
namespace DataCenter.CombatSetting;

/// <summary>Numbers for battles. No rule uses them.</summary>
[Table(50)]
public sealed partial class Root
{
    public partial DataNode DataNode { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial CommonNode[] CommonList { get; }
}

[Row]
public sealed partial class CommonNode
{
    [Key] public partial ECombatSetting Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial float SettingValue { get; }
}
