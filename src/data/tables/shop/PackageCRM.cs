/*
 * Joins a package with what triggers its offer, a counter and GoalAmount, with its time limit in
 * minutes, and with the popup and images that present it.
 */
namespace DataCenter.PackageCRM;

/// <summary>Personal offers and when they appear.</summary>
[Table(148)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Package.Data@id")] public partial string PackageId { get; }
    public partial int TimeLimitMinute { get; }
    public partial EPackageCRMAttainmentResetType ResetType { get; }
    /// <summary>
    /// Plain text here, without the [Reference] to Attainment that the quest tables put on theirs.
    /// </summary>
    public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial int SortOrder { get; }
    [Asset] public partial string ButtonIcon { get; }
    [Reference("UIPopup.Data@id")] public partial string PopupId { get; }
    [Asset] public partial string PopupImage { get; }
    [Capital] public partial string UIData { get; }
}
