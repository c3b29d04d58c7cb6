namespace DataCenter.MailBasic;

/// <summary>Kinds of mail, and which of them the mailbox puts together under one entry.</summary>
[Table(89)]
public sealed class Root : TableRoot<EMailContentsType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EMailContentsType ContentType { get; }
    public partial bool IsList { get; }
}
