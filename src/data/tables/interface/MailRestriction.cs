namespace DataCenter.MailRestriction;

/// How long mails are kept, and how many.
[Table(140)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(Category), nameof(IsList))]
public sealed partial class DataNode
{
    public EMailCategory Category { get; private set; }
    public bool IsList { get; private set; }
    public int SaveCount { get; private set; }
    public int SendCount { get; private set; }
    public int ExpireHours { get; private set; }
}
