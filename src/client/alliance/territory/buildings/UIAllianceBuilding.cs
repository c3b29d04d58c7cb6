/*
 * Draws one card from a table row and, if there is one, a building. `SetData` stores both and
 * calls `UpdateCondition`, which the surrounding group also calls repeatedly to follow progress
 * and durability. That method settles on one of three looks: a building with its status, an offer
 * to build, or a lock with the obstacle's text. The buttons use the stored pair at the moment of
 * the click, to enter construction mode, move the camera or join the work at a site.
 */
using DataCenter;
using static Verdanth.EConstructUnavailableReason;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;

namespace Verdanth;

/// <summary>
/// A card in the territory window. It shows a building with its position and state, or offers to build one, or says why that is not
/// possible.
/// </summary>
public sealed class UIAllianceBuilding : UIWidget
{
    [Required]
    private UIFieldObjectThumbnail _allianceBuildingThumbnail;

    [Required]
    private UIHoldingStatus _status;

    [Required]
    private SceneObject _lockObject;

    [Required]
    private Label _nameText,
        _conditionText;

    [Required]
    private UIORVEKButton _detailButton,
        _constructionButton,
        _positionButton,
        _thumbnailButton,
        _participationButton;

    public BuildingRow? Node { get; private set; }

    /// <summary>Null on a card that offers to build one.</summary>
    public AllianceObjectData? Building { get; private set; }

    public void SetData(BuildingRow row, AllianceObjectData? building)
    {
        (Node, Building) = (row, building);
        _nameText.Text = StringTable.GetAllianceBuildingNameString(row.Id);
        _positionButton.Text = building?.position.ToCoordinateString();
        UpdateCondition();
    }

    /// <summary>
    /// Does nothing on a card without a row, which is the case before `SetData` and after
    /// `HandleRelease`.
    /// </summary>
    public void UpdateCondition()
    {
        if (Node is not { } row)
            return;
        HoldingStatus? status = Building is null ? null : HoldingStatus.Of(Building, row);
        // An obstacle is looked for only when there is no building, so an existing building is
        // never shown as locked.
        var obstacle = status is null ? DescribeObstacle(row) : null;
        if (status is { } shown)
            _status.Show(shown);
        _status.Owner.Active = _positionButton.Owner.Active = status is not null;
        // A null status matches neither state, so a card without a building hides this button.
        _participationButton.Owner.Active = status?.ConstructState is EConstructState.Construction or EConstructState.ConstructionPending;
        _constructionButton.Owner.Active = status is null && obstacle is null;
        _conditionText.Text = obstacle;
        _lockObject.Active = obstacle is not null;
        // A card without a building shows a picture only if its row asks for one, and then that of
        // the completed building.
        _allianceBuildingThumbnail.Owner.Active = status is not null || row.ShowBuildingImage;
        _allianceBuildingThumbnail.Grey = obstacle is not null || status?.Look == EHoldingLook.Deactivate;
        _allianceBuildingThumbnail.Show(
            FieldObjectPictures.OfAllianceBuilding(row.TemplateId, status?.ConstructState ?? EConstructState.Complete),
            AllianceUtil.GetSymbolMainColor(AllianceManager.Instance.Info.Symbol.mainColorTId)
        );
    }

    protected override void CheckBindings()
    {
        _detailButton.OnClick.Listen(Life, ShowHelp);
        _constructionButton.OnClick.Listen(Life, Construct);
        _positionButton.OnClick.Listen(Life, GoThere);
        _thumbnailButton.OnClick.Listen(Life, GoThere);
        // `Building` is read at the click, not when the listener is attached, so a card that has
        // been refilled acts on its current building.
        _participationButton.OnClick.Listen(Life, () => Participate(Building).Forget());
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (Node, Building) = (null, null);
    }

    // Returns why the player cannot put up this kind of building; null when nothing is in the way, or only the price.
    private static string? DescribeObstacle(BuildingRow row)
    {
        // The server and world tests come first, so their texts win over unmet conditions or
        // missing authority.
        if (AllianceManager.Instance.BuildingAnotherServer(row.TemplateId))
            return StringUtil.FormatUI("AllianceBuilding_AnotherServer");
        if (AllianceUtil.IsInWrongWorld(row))
            return StringUtil.FormatUI("AllianceBuilding_NotInThisServer");
        // The order of the cases decides the text: a member without authority in an alliance that
        // is too small reads the condition, not that only officers may build. A missing limit text
        // becomes an empty string rather than null, because null would unlock the card.
        return AllianceUtil.GetConstructUnavailableReasonPrecalculated(row, ignoreCostCheck: true) switch
        {
            OverConstructionCount => StringTable.GetAllianceBuildingLimitString(row.Id) ?? "",
            NotEnoughPreBuildingCount or NotEnoughMemberCount or NotEnoughGodPower => StringUtil.SafeFormat(
                StringTable.GetAllianceBuildingConditionString(row.Id),
                row.ConditionNode.AllianceMember,
                row.ConditionNode.AllianceGodPower.ToThousandSeperated()
            ),
            _ when !AllianceManager.Instance.May(EAllianceAuthority.AllianceBuildingConstruct) => StringUtil.FormatUI(
                "AllianceBuilding_OfficersOnly"
            ),
            _ => null,
        };
    }

    private void ShowHelp() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_AllianceBuildingPopupHelp",
            _detailButton.Owner,
            tooltip => tooltip.SetText(StringTable.GetAllianceBuildingDescString(Node?.Id ?? ""))
        );

    private void Construct()
    {
        if (Node is { } row)
            FieldObjectConstructionManager.Instance.EnterAllianceBuildingConstructionMode(row.TemplateId).Forget();
    }

    private void GoThere()
    {
        // Kept in a local before the windows close, since `HandleRelease` sets `Building` to null.
        if (Building is not { } building)
            return;
        UIManager.Instance.ClosePopupAll();
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(CameraShortcutByServerData.Create(building)).Forget();
    }

    /// <summary>
    /// Static, with the building passed in, so the steps after the windows close do not depend on
    /// the card's fields.
    /// </summary>
    private static async Task Participate(AllianceObjectData? building)
    {
        if (building is null)
            return;
        UIManager.Instance.ClosePopupAll();
        // The station window opens only if the camera's search ends at an alliance building;
        // otherwise the player is left at the map.
        if (await CameraManager.Instance.MoveToAndFind(CameraShortcutByServerData.Create(building)) is FieldObjectAllianceBuilding site)
            await UIFieldObjectStationPopup.Open(site);
    }
}
