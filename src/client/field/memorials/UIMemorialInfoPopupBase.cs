/*
 * Runs in two modes, told apart by `_lockedMemorials`: null for viewing, a list while the player
 * chooses locks. Every change of mode or choice goes through `SetChosen`, which stores the list
 * and redraws through `UpdateUI`. Choices stay local until `OnConfirmButtonClicked` sends them
 * through `MemorialManager`, whose update signal redraws the window again.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window that lists all kinds of memorials with their bonuses, the highest bonus first. The player can lock a kind here, so that its
/// memorials are put to sleep last.
/// </summary>
public sealed class UIMemorialInfoPopupBase : UIPopupBase
{
    [Required]
    private UIBaseItemList _memorialList;

    [Required]
    private Label _txActiveCount;

    [Required]
    private UIORVEKButton _btnLock,
        _btnConfirm,
        _btnTooltip;

    // The kinds that the player has chosen to lock, in the order of the choice. Null while the player is not choosing.
    private List<int>? _lockedMemorials;
    private List<DataCenter.FieldObjectMemorial.DataNode> _kinds = [];

    private static MemorialManager Memorials => MemorialManager.Instance;
    private static int MemorialActiveMax => DataContext.Tables.FieldObjectMemorial.SettingNode.MemorialActiveMax;

    /// <summary>
    /// While the player is choosing, closing only drops the unsent choice and returns to viewing. A
    /// second close then shuts the window.
    /// </summary>
    public override void OnCloseClicked()
    {
        if (_lockedMemorials is null)
            base.OnCloseClicked();
        else
            SetChosen(null);
    }

    public override bool NavigationBack()
    {
        OnCloseClicked();
        return true;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Sorted once, when the window opens, so rows keep their places while levels change. Equal
        // levels are ordered by the number awake, then by template id.
        _kinds =
        [
            .. DataContext
                .Tables.FieldObjectMemorial.DataList.OrderByDescending(static row => Memorials.GetMemorialActivationLevel(row.TemplateId))
                .ThenByDescending(static row => Memorials.GetActivationCountByMemorialTId(row.TemplateId))
                .ThenBy(static row => row.TemplateId),
        ];
        Memorials.OnMemorialDataUpdated.Listen(_disposables, UpdateUI);
        // Choosing starts from the kinds that are locked now, in the order of the rows.
        _btnLock.OnClick.Listen(
            _disposables,
            () => SetChosen([.. _kinds.Select(static row => row.TemplateId).Where(Memorials.IsMemorialDeactivationLocked)])
        );
        _btnConfirm.OnClick.Listen(_disposables, OnConfirmButtonClicked);
        _btnTooltip.OnClick.Listen(_disposables, OnTooltipButtonClicked);
        SetChosen(null);
    }

    private void SetChosen(List<int>? kinds)
    {
        _lockedMemorials = kinds;
        UpdateUI();
    }

    private void UpdateUI()
    {
        // Capped for display: with a limit of 10, a count of 12 would still read as 10.
        var active = Math.Min(Memorials.GetTotalActivationCount(), MemorialActiveMax);
        _txActiveCount.Text = StringUtil.FormatUI(
            "MemorialBuffActiveInfo",
            active.ToThousandSeperated(),
            MemorialActiveMax.ToThousandSeperated()
        );
        _btnLock.Owner.Active = _lockedMemorials is null;
        _btnConfirm.Owner.Active = _lockedMemorials is not null;
        // Each row gets true or false while the player is choosing, and null when viewing.
        _memorialList.AddOrUpdateItems<UIMemorialListItemBase>(
            _kinds.Count,
            (index, row) => row.SetMemorialData(_kinds[index], _lockedMemorials?.Contains(_kinds[index].TemplateId), OnMemorialLockSelected)
        );
    }

    /// <summary>
    /// The kind is first removed and then appended if selected, so it occurs once and counts as the
    /// newest. Beyond the limit the oldest choice drops out: with a limit of 2, adding 8 to [3, 5]
    /// gives [5, 8].
    /// </summary>
    private void OnMemorialLockSelected(int kind, bool isSelected)
    {
        var others = (_lockedMemorials ?? []).Where(one => one != kind);
        SetChosen([.. isSelected ? others.Append(kind).TakeLast(MemorialManager.MaximumDeactivationLockCount) : others]);
    }

    private void OnConfirmButtonClicked()
    {
        if (_lockedMemorials is not { } kinds)
            return;
        // Leaves the choosing mode before the reply comes. The list is already held in `kinds`,
        // and the rows are redrawn when the manager raises its signal after the answer.
        SetChosen(null);
        Memorials.RequestMemorialDeactivationLock(kinds).Forget();
    }

    private void OnTooltipButtonClicked() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_MemorialBuffActiveInfo",
            _btnTooltip.Owner,
            static tooltip => tooltip.SetText(StringUtil.FormatUI("MemorialBuffActiveInfoTooltip", MemorialActiveMax.ToThousandSeperated()))
        );
}
