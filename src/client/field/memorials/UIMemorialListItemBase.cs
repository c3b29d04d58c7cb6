using DataCenter;

namespace Verdanth;

/// <summary>
/// A row of `UIMemorialInfoPopupBase`: a kind of memorial, its bonus, how many active memorials the bonus's next level needs, and whether
/// the player has locked the kind, so that its memorials are put to sleep last.
/// </summary>
public sealed class UIMemorialListItemBase : UIWidget
{
    [Required]
    private Picture _icon;

    [Required]
    private Label _txName,
        _txBuffInfo,
        _txLevel,
        _txActiveCount;

    [Required]
    private Slider _activeSlider;

    [Required]
    private Toggle _btnLockCheckBox;

    [Required]
    private SceneObject _lockIcon;

    private readonly Lifetime _bound = new();

    /// <summary>
    /// Shows a kind of memorial. While the player chooses which kind to lock, the row has a check box: `isPicked` tells whether the box is
    /// ticked, and `onLockSelected` is called with the kind and the box's new state. At other times `isPicked` is null.
    /// </summary>
    public void SetMemorialData(DataCenter.FieldObjectMemorial.DataNode row, bool? isPicked, Action<int, bool> onLockSelected)
    {
        _bound.Clear();
        _txName.Text = StringTable.GetMemorialNameString(row.Id);
        _icon.Sprite = StuffUtil.FindIcon(row.PopupIcon);
        _lockIcon.Active = isPicked is null && MemorialManager.Instance.IsMemorialDeactivationLocked(row.TemplateId);
        _btnLockCheckBox.Owner.Active = isPicked is not null;
        _btnLockCheckBox.SetQuietly(isPicked == true);
        _btnLockCheckBox.Changed.Listen(_bound, isOn => onLockSelected(row.TemplateId, isOn));
        SetupActivationLevel(row.TemplateId);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
    }

    private void SetupActivationLevel(int kind)
    {
        if (MemorialManager.Instance.GetMemorialActivationData(kind) is not { } step)
            return;
        _txLevel.Text = StringUtil.FormatUI("LevelString", step.Level);
        var stat = DataContext.Tables.Stat.GetDataNode(step.StatId);
        _txBuffInfo.Text = stat is null ? "" : $"{StringTable.GetStatNameString(stat.Id)} {stat.GetStatString(step.StatValue)}";
        var active = MemorialManager.Instance.GetActivationCountByMemorialTId(kind);
        var needed = step.NextLevelActiveCount ?? active;
        _activeSlider.Value = needed > 0 ? Math.Min(1, (float)active / needed) : 1;
        _txActiveCount.Text = $"{active.ToThousandSeperated()}/{needed.ToThousandSeperated()}";
    }
}
