namespace DataCenter.StringItems
{
    /// <summary>Names and descriptions of things: buildings, units, items, currencies.</summary>
    [Table(36, Blob.String, Sheets = ["StringItems.xml", "StringPackage.xml"])]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringSystem
{
    /// <summary>Names and descriptions of rules: research, stats, skills, events, ranks.</summary>
    [Table(37, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringUI
{
    /// <summary>The texts of labels and buttons.</summary>
    [Table(38, Blob.String, Sheets = ["StringUI.xml", "StringPackageUI.xml"])]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringMessage
{
    /// <summary>Texts of popups, toasts and help.</summary>
    [Table(39, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringBuiltInUI
{
    /// <summary>Texts that can be shown when the game starts, before any others are loaded.</summary>
    [Table(40, Blob.BuiltIn)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringQuest
{
    /// <summary>Texts of quests and chronicles.</summary>
    [Table(41, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringMail
{
    /// <summary>Texts of mails.</summary>
    [Table(42, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringAttainment
{
    /// <summary>Texts of the goals of quests, such as buildings to raise.</summary>
    [Table(43, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringStory
{
    /// <summary>What characters say.</summary>
    [Table(44, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}
