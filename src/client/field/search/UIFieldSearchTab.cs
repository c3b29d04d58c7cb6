using DataCenter;

namespace Verdanth;

/// <summary>A tab of the search panel. Each kind of object that can be searched for has its own tab.</summary>
public sealed class UIFieldSearchTab : Component
{
    [Required]
    private UIFieldObjectThumbnail _imgButton;

    [Required]
    private Label _txtmName;

    [Required]
    private SceneObject _chosen,
        _lock;

    [Required]
    public UIORVEKButton Button { get; private set; }

    public bool IsChosen
    {
        set => _chosen.Active = value;
    }

    /// <summary>
    /// Sets the kind of object that the tab is for. The tab is hidden when `row` is null, since the kind then doesn't exist in this world.
    /// </summary>
    public void SetData(DataCenter.FieldObjectSearch.UINode? row, bool isLocked)
    {
        Owner.Active = row is not null;
        _imgButton.Show(row?.Image);
        _imgButton.Grey = isLocked;
        _lock.Active = isLocked;
        _txtmName.Text = StringTable.GetFieldSearchString(row?.StringName ?? "");
    }
}
