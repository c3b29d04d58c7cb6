/*
 * Lets the player pick a building, then a commander, and ask the server to put that commander in
 * charge. HandleInitialize sorts the buildings and selects one, so SetData must have supplied the
 * target before it runs. A tap on another building goes through OnBuildingClicked to ShowBuilding,
 * which redraws the details and ends in SelectCommander. The deploy button only sends a request:
 * the new commander appears when OnCommandersUpdated makes ShowBuilding read the data again.
 */
using DataCenter;
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>
/// The window in which the player puts commanders in charge of buildings. It shows a change only once the server has sent it.
/// </summary>
public sealed class UIDeployPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _buildingList;

    [Required]
    private UIBaseItemList _commanderList;

    [Required]
    private UIORVEKButton _deployButton;

    [Required]
    private UIStuffIconCommanderPortrait _commanderPortrait;
    private UICommanderBlessingIcon? _deployedBlessing;
    private UIBuildingThumbnail? _buildingThumbnail;
    private SceneObject? _deployedObject,
        _notDeployedObject;
    private Label? _deployedBlessingStatDescText;
    private TweenPlayer? _deployAnimator;

    private EBuildingType _targetBuildingType;
    /// <summary>
    /// _currentSelected is the building on display. _lastTapped runs ahead of it while the closing
    /// animation plays, and both are equal once the switch is done.
    /// </summary>
    private BuildingRow? _currentSelected,
        _lastTapped;
    /// <summary>
    /// _shownDeployed is the building's commander as of the last ShowBuilding. OnCommandersUpdated
    /// compares it with the new data to tell a change at this building from other updates.
    /// </summary>
    private CommanderData? _selectedCommander,
        _shownDeployed;

    private static DeployManager Deploys => DeployManager.Instance;
    private EBuildingType ShownType => _currentSelected?.Id ?? EBuildingType.None;

    /// <summary>Opens the window with this building selected. `None` selects the first one.</summary>
    public static void Open(EBuildingType targetBuilding)
    {
        if (!ContentsManager.Instance.TellLock(EContentsType.Deploy))
            UIManager.Instance.OpenPopupAsync<UIDeployPopup>("UIDeployPopup", popup => popup.SetData(targetBuilding));
    }

    public void SetData(EBuildingType targetBuilding) => _targetBuildingType = targetBuilding;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Availability outweighs the recommended order: a row with availability 1 and order 9
        // comes before one with 0 and order 1. Rows without an order count as int.MaxValue and so
        // end their group.
        var rows = DeployManager
            .DeployableBuildings.OrderByDescending(GetAvailability)
            .ThenBy(static row => row.RecommendOrder ?? int.MaxValue)
            .ToList();
        // FindIndex gives -1 when no row has the target type, and Max turns that into 0, the first
        // row. For an empty list the selection becomes null, and ShowBuilding then does nothing.
        var first = Math.Max(0, rows.FindIndex(row => row.Id == _targetBuildingType));
        _currentSelected = _lastTapped = rows.ElementAtOrDefault(first);
        // The callback reads _currentSelected whenever a row is filled, so a Refill is enough to
        // move the highlight.
        _buildingList.Show<UIDeployBuilding, BuildingRow>(
            rows,
            (item, row) => item.SetData(row, row == _currentSelected, clicked => OnBuildingClicked(clicked).Forget())
        );
        _buildingList.StartAt(first);
        ShowBuilding();
        CommanderManager.Instance.OnCommandersUpdated.Listen(_disposables, OnCommandersUpdated);
        _deployButton.OnClick.Listen(_disposables, OnDeployClicked);
        ContentsManager.Instance.DelReddot(EContentsType.Deploy);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Must run before the fields are cleared, because ShownType is None afterwards. Buildings
        // that the player left earlier were saved in OnBuildingClicked.
        if (_currentSelected is not null)
            Deploys.SaveHighestCommanderPriorityForBuildingType(ShownType);
        (_targetBuildingType, _currentSelected, _lastTapped) = (EBuildingType.None, null, null);
    }

    // Returns the sort order of a building: 1, and so first, when it has no commander but could get one; -1, and so last, when it isn't
    // built.
    private static int GetAvailability(BuildingRow row)
    {
        if (!Deploys.CanDeployBuilding(row.Id))
            return -1;
        return Deploys.CanDeploy(row.Id) ? 1 : 0;
    }

    private async Task OnBuildingClicked(BuildingRow row)
    {
        // Compares with the last tap, not with the building on display. With A shown and B, then C
        // tapped during the animation, B's call finds C in _lastTapped and returns, so only C's
        // call switches.
        if (row == _lastTapped)
            return;
        _lastTapped = row;
        await PlayAnim("PanelClose");
        // Another building may have been tapped meanwhile.
        if (IsClosingOrClosed || row != _lastTapped)
            return;
        // ShownType is still the building being left, so this has to come before the assignment
        // below. HasDeployReddotForBuildingType compares the owned commanders with the priority
        // saved here.
        Deploys.SaveHighestCommanderPriorityForBuildingType(ShownType);
        _currentSelected = row;
        _buildingList.Refill();
        ShowBuilding();
        await PlayAnim("PanelOpen");
    }

    private void OnCommandersUpdated()
    {
        // ShowBuilding overwrites _shownDeployed, and the test after it needs the old value.
        var before = _shownDeployed;
        _buildingList.Refill();
        // Keeps the player's selection, unless this building's commander has changed.
        ShowBuilding(Deploys.GetDeployedCommander(ShownType) == before ? _selectedCommander : null);
        // The animation is for a newly arrived commander only. A post that became empty, or an
        // update that concerns other commanders, just redraws.
        if (_shownDeployed is null || _shownDeployed == before || _deployAnimator is null)
            return;
        _deployAnimator.Rewind();
        _deployAnimator.Play().Forget();
    }

    private void ShowBuilding(CommanderData? chosen = null)
    {
        if (_currentSelected is null)
            return;
        _shownDeployed = Deploys.GetDeployedCommander(ShownType);
        _buildingThumbnail?.SetData(_currentSelected, 1);
        _deployedObject.SetActiveSafe(_shownDeployed is not null);
        _notDeployedObject.SetActiveSafe(_shownDeployed is null);
        _commanderPortrait.ShowCommander(_shownDeployed, showLevel: true);
        if (_shownDeployed?.BlessingData is { } blessing)
        {
            _deployedBlessing?.SetData(blessing, "ToolTip_CommanderBlessing_LeftTop");
            _deployedBlessingStatDescText.SetTextSafe(
                blessing.BlessingBuildingType == ShownType ? blessing.Description : StringTable.GetUIString("Deploy_BlessingElsewhere")
            );
        }
        var commanders = Deploys.GetDeployableCommanders(ShownType, includeUnsummoned: true);
        // The order of preference is the kept selection, the commander in charge, the first
        // summoned one, then the first of the list. A vacant building with the list "unsummoned X,
        // summoned Y" selects Y. Null is left only when the list is empty.
        SelectCommander(chosen ?? _shownDeployed ?? commanders.Find(static one => one.IsSummoned) ?? commanders.FirstOrDefault());
        ReddotManager.Instance.Refresh(ReddotTagHelper.DeployReddotTag);
    }

    /// <summary>
    /// Serves as the tap callback of the commander items, too. It fills the list again to move the
    /// highlight, and sends nothing to the server.
    /// </summary>
    private void SelectCommander(CommanderData? commander)
    {
        _selectedCommander = commander;
        var commanders = Deploys.GetDeployableCommanders(ShownType, includeUnsummoned: true);
        _commanderList.AddOrUpdateItems<UIDeployCommander>(
            commanders.Count,
            (index, item) => item.SetData(commanders[index], ShownType, commanders[index] == _selectedCommander, SelectCommander)
        );
        // Dimmed for no selection, an unsummoned commander and the one already in charge.
        // OnDeployClicked checks these cases itself and doesn't rely on the button's state.
        _deployButton.State =
            commander is { IsSummoned: true } && commander != _shownDeployed ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private void OnDeployClicked()
    {
        if (_selectedCommander is not { } commander)
            return;
        // Read once, because the confirmation may be answered later: the request then names the
        // building for which the button was pressed, whatever ShownType has become.
        var type = ShownType;
        // The order matters: a commander already at this building also has a post other than None,
        // and would otherwise get the question about leaving another post.
        if (!commander.IsSummoned)
            UIToastManager.Instance.ShowToast("Deploy_NeedCommander");
        else if (commander.DeployedBuildingType == type)
            UIToastManager.Instance.ShowToast("Failed_Deploy_DeployingCommander");
        else if (commander.DeployedBuildingType != EBuildingType.None)
            UIManager.Instance.Ask("UIConfirmDeployChangePopup", () => Deploys.RequestDeploy(commander, type).Forget());
        else
            Deploys.RequestDeploy(commander, type).Forget();
    }
}
