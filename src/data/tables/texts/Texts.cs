namespace DataCenter.StringItems
{
    /// Names and descriptions of things: buildings, units, items, currencies.
    [Table(36, Blob.String, Sheets = ["StringItems.xml", "StringPackage.xml"])]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringSystem
{
    /// Names and descriptions of rules: research, stats, skills, events, ranks.
    [Table(37, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringUI
{
    /// Labels and buttons.
    [Table(38, Blob.String, Sheets = ["StringUI.xml", "StringPackageUI.xml"])]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringMessage
{
    /// Texts of popups, toasts and help.
    [Table(39, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringBuiltInUI
{
    /// Labels and messages of the start, before any other text is loaded.
    [Table(40, Blob.BuiltIn)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringQuest
{
    /// Texts of quests and chronicles.
    [Table(41, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringMail
{
    /// Texts of mails.
    [Table(42, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringAttainment
{
    /// Texts of the goals that quests count.
    [Table(43, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}

namespace DataCenter.StringStory
{
    /// What characters say.
    [Table(44, Blob.String)]
    public sealed class Root : StringRoot<DataNode>;

    public sealed class DataNode : StringRow;
}
