namespace DataCenter.MailBasic;

/// Which kinds of mail gather under one entry.
[Table(89)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EMailContentsType ContentType { get; private set; }
    public bool IsList { get; private set; }
}
