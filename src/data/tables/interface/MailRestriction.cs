namespace DataCenter.MailRestriction;

/// <summary>How long mails are kept, and how many of them.</summary>
[Table(140)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(Category), nameof(IsList))]
public sealed partial class DataNode
{
    public partial EMailCategory Category { get; }
    public partial bool IsList { get; }
    public partial int SaveCount { get; }
    public partial int SendCount { get; }
    public partial int ExpireHours { get; }
}
