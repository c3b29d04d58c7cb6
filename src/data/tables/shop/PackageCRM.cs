namespace DataCenter.PackageCRM;

/// Personal offers and when they appear.
[Table(148)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
    public int TimeLimitMinute { get; private set; }
    public EPackageCRMAttainmentResetType ResetType { get; private set; }
    public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int SortOrder { get; private set; }
    [Asset] public string ButtonIcon { get; private set; }
    [Reference("UIPopup.Data@id")] public string PopupId { get; private set; }
    [Asset] public string PopupImage { get; private set; }
    [Capital] public string UIData { get; private set; }
}
