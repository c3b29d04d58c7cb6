/*
 * Guides the placing of an alliance building: it shows the price, turns the reasons against the
 * spot into text and sends the request to build. `SetData` must come before `HandleInitialize`,
 * which wires the events and calls `Refresh`. `Refresh` lists the costs and has the preview check
 * its spot; `OnUpdateCollision` then leads to `UpdateConstructionButtonState`. A click runs
 * `OnConstructClicked`, which tests the right and the reasons again before it asks the server.
 */
using System.Numerics;
using DataCenter;
using static Verdanth.EConstructUnavailableReason;

namespace Verdanth;

/// <summary>
/// The panel beside a fort or a flag that is being placed: its price, and why it cannot stand there. Closing the panel ends the placing,
/// and the end of the placing closes the panel.
/// </summary>
public sealed class UIAllianceBuildingPreviewLayerPopup : UIDirectionPopupBase
{
    [Required]
    private Label _txtmName,
        _txtmLocation,
        _txtmReason,
        _txtmAllianceBuildingDesc;

    [Required]
    private UIORVEKButton _btnConstruction,
        _btnCancel,
        _btnInfo;

    [Required]
    private UIBaseItemList _stuffs;

    // Shown instead of the price when the building costs nothing.
    [Required]
    private SceneObject _free;

    /// <summary>
    /// Colours only the refusal; the drag hint below it keeps the label's own colour.
    /// </summary>
    private Color _refusalColor;
    /// <summary>
    /// Null before `SetData` and after `HandleClose`; the handlers return early then.
    /// </summary>
    private FieldObjectAllianceBuilding? _allianceBuilding;

    /// <summary>
    /// Asked anew at each use, so a changed right counts at the next redraw or click.
    /// </summary>
    private static bool CanConstruct => AllianceManager.Instance.May(EAllianceAuthority.AllianceBuildingConstruct);

    public void SetData(FieldObjectAllianceBuilding preview)
    {
        _allianceBuilding = preview;
        SetPoint(new Vector3(preview.Position, 0));
    }

    /// <summary>Returns the server's error code for the most important of `reasons`, which is the lowest bit.</summary>
    public static EResultCS ToResult(EConstructUnavailableReason reasons) =>
        (EConstructUnavailableReason)((int)reasons & -(int)reasons) switch
        {
            0 => EResultCS.Success,
            NotJoinedAlliance => EResultCS.FailedAllianceNotJoined,
            OverBuildingCount => EResultCS.FailedAllianceBuildingMaxCount,
            NotEnoughConstructionCost => EResultCS.FailedInsufficientAllianceCurrency,
            OverConstructionCount => EResultCS.FailedAllianceBuildingTypeMaxCount,
            NotEnoughPreBuildingCount => EResultCS.FailedAllianceBuildingInsufficientBuildingType,
            NotEnoughMemberCount => EResultCS.FailedAllianceBuildingInvalidMemberCount,
            NotEnoughGodPower => EResultCS.FailedAllianceBuildingInvalidGodPower,
            FailedAllianceBuildingInvalidWorldType => EResultCS.FailedAllianceBuildingInvalidWorldType,
            NotConnectTerritory => EResultCS.FailedAllianceBuildingTerritoryConnect,
            OtherAllianceTerritoryAlreadyOccupied => EResultCS.FailedFieldObjectNotAllyTerritory,
            CantBatchObject => EResultCS.FailedFieldObjectCollision,
            _ => EResultCS.FailedFieldObjectOffLimitArea,
        };

    protected override bool StaysOpen => true;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_allianceBuilding is not { Node: { } row } building)
            return;
        var alliance = AllianceManager.Instance;
        building.OnUpdateCollision.Listen(_disposables, _ => UpdateConstructionButtonState());
        // The panel is out of the way while the player drags the preview.
        building.OnGrabbed.Listen(_disposables, HidePopup);
        building.OnReleaseGrabbed.Listen(_disposables, ShowPopup);
        // Currencies and the alliance's objects can alter the price or the reasons, so these two
        // events rebuild both. A change of members below only redraws the button and the texts.
        alliance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, Refresh);
        alliance.OnSyncObjectListEvent.Listen(_disposables, Refresh);
        alliance.OnChangeMemberEvent.Listen(_disposables, _ => UpdateConstructionButtonState());
        // When the camera has come from far away, the land around the preview may become known only after the first check.
        FieldObjectContextManager.Instance.OnSpawnOrDespawn.Subscribe(_disposables, _ => building.UpdateConstruction());
        FieldObjectConstructionManager.Instance.OnExitAllianceBuildingConstructionModeEvent.Listen(_disposables, () => Close());
        _btnConstruction.OnClick.Listen(_disposables, () => _disposables.Run(OnConstructClicked));
        _btnCancel.OnClick.Listen(_disposables, () => Close());
        _btnInfo.OnClick.Listen(_disposables, () => _txtmAllianceBuildingDesc.Owner.Active = !_txtmAllianceBuildingDesc.Owner.Active);
        _txtmName.Text = StringTable.GetAllianceBuildingNameString(row.Id);
        _txtmAllianceBuildingDesc.Text = StringTable.GetAllianceBuildingDescString(row.Id);
        _txtmAllianceBuildingDesc.Owner.Active = false;
        // Comes last, so that the listeners above already hear the events of this first check.
        Refresh();
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        var building = _allianceBuilding;
        // Cleared before the mode is ended, so that handlers called during the exit find no
        // building.
        _allianceBuilding = null;
        var manager = FieldObjectConstructionManager.Instance;
        // Ends the mode only while it still holds this preview; the placing of another building
        // goes on.
        if (manager.TemporaryAllianceBuilding == building)
            manager.ExitAllianceBuildingConstructionMode();
    }

    /// <summary>
    /// The distance passed on is half the width of the land: a size of 3 with cells of 10 would
    /// give 15.
    /// </summary>
    protected override void Follow()
    {
        // Stays beside the land that the building would hold, so that this land is not covered.
        if (_allianceBuilding is { } building)
            StayBeside(building.Position, building.TerritorySize * Territory.TerritoryCellSize / 2f);
    }

    /// <summary>
    /// `x &amp; -x` keeps only the lowest set bit: 12 (binary 1100) gives 4 (0100). Fog therefore
    /// counts only when no reason with a lower bit is present.
    /// </summary>
    private static bool IsInFog(EConstructUnavailableReason reasons) => ((int)reasons & -(int)reasons) == (int)FailedAllianceBuildingFog;

    private void Refresh()
    {
        if (_allianceBuilding is not { Node: { } row } building)
            return;
        // Costs of zero are dropped, and a building without a cost entry gives an empty list; both
        // lead to the free sign.
        var costs =
            AllianceUtil.GetConstructionAllianceBuildingCost(row)?.CostList.Where(static cost => cost.StuffAmount > 0).ToList() ?? [];
        _free.Active = costs.Count == 0;
        _stuffs.Owner.Active = costs.Count > 0;
        _stuffs.AddOrUpdateItems<UIStuffIcon>(
            costs.Count,
            (index, icon) =>
            {
                var cost = costs[index];
                Enum.TryParse(cost.StuffId, out EAllianceCurrencyType currency);
                // The table's amount is only the base; the shown amount also depends on the
                // building type and the currency.
                var amount = AllianceStatUtil.GetBuildingConstructionCost(row.BuildingType, currency, cost.StuffAmount);
                icon.SetData(cost.StuffType, cost.StuffId, amount, UIStuffIconContextParams.UseColorAndShowTooltip).Apply();
            }
        );
        // The button is not touched here, since its redraw follows from the preview's check.
        building.UpdateConstruction();
    }

    private void UpdateConstructionButtonState()
    {
        if (_allianceBuilding is not { } building)
            return;
        var refusal = DescribeRefusal(building.Reason);
        // Dimmed goes with any refusal, and `OnConstructClicked` tests the same conditions, so a
        // click there can name the reason.
        _btnConstruction.State = refusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _txtmLocation.Text = building.Position.ToCoordinateString();
        var hint = StringUtil.FormatUI("AllianceBuilding_DragHint");
        _txtmReason.Text = refusal is null ? hint : $"{refusal.ApplyColorTag(_refusalColor)}<br>{hint}";
    }

    // Returns why the player cannot build here; null when the player can.
    private static string? DescribeRefusal(EConstructUnavailableReason reasons)
    {
        // The missing right comes before all reasons about the spot, as no other spot would help.
        if (!CanConstruct)
            return StringUtil.FormatUI("AllianceBuilding_OfficersOnly");
        if (reasons == 0)
            return null;
        // Fog needs its own text because `ToResult` has no case for it and would return the code
        // for an off-limit area. A missing text becomes an empty string, not null, since null
        // would mean that building is allowed.
        return StringTable.GetUIToastTextString(IsInFog(reasons) ? "FailedAllianceBuildingFog" : $"ServerError_{ToResult(reasons)}") ?? "";
    }

    /// <summary>
    /// Success closes the panel, which also ends the placing. After a failure the panel stays and
    /// the currencies are fetched again. Cancelling `token` ends only the wait for the reply; it
    /// does not take back a request already sent.
    /// </summary>
    private async Task OnConstructClicked(CancellationToken token)
    {
        if (_allianceBuilding is not { } building)
            return;
        var alliance = AllianceManager.Instance;
        if (!CanConstruct)
        {
            // Without the right the placing is pointless, so the panel closes; the refusals below
            // leave it open for another try.
            UIManager.Instance.ShowServerError(EResultCS.FailedAllianceAuthorityCheckAllianceBuildingConstruct);
            Close();
        }
        else if (IsInFog(building.Reason))
            UIToastManager.Instance.ShowToast("FailedAllianceBuildingFog");
        else if (building.Reason != 0)
            UIManager.Instance.ShowServerError(ToResult(building.Reason));
        else if (await alliance.RequestCreateBuilding(building.TemplateId, building.Position).WaitAsync(token))
            Close();
        else
            await alliance.RequestSyncAllianceCurrency();
    }
}
