/*
 * Shows one alliance building and sends the requests to destroy it or to put out its fire. `Open`
 * fetches the currencies, then has the window made with `SetData`, which must come before
 * `HandleInitialize`, since that wires nothing without a building. From then on the building's
 * events and a periodic call lead to `UpdateProperty`, which redraws whatever can change. The
 * buttons lead to `Destroy` and `Extinguish`, which hand the request to `AllianceManager`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window about one fort or flag, with its durability and how that changes. Officers can put out its fire here, and the leader can
/// destroy it.
/// </summary>
public sealed class UIAllianceBuildingInfoPopup : UIPopupBase
{
    /// <summary>
    /// Speeds are multiplied by this for display: a speed of 2 is shown as +7,200 per hour.
    /// </summary>
    private const int SecondsPerHour = 3600;

    [Required]
    private UIFieldObjectThumbnail _allianceBuildingThumbnail;

    [Required]
    private UIHoldingStatus _status;

    [Required]
    private Label _buildingDescText,
        _hpSpeedText,
        _burnCountDownText,
        _extinguishCooltimeText;

    [Required]
    private SceneObject _canExtinguishObject;

    [Required]
    private UIORVEKButton _removeButton,
        _infoButton,
        _extinguishButton,
        _extinguishSpecialButton;

    [Required]
    private UIStuffIcon _extinguishItem,
        _extinguishSpeicalItem;

    /// <summary>
    /// A state without an entry here takes the colour of the description text.
    /// </summary>
    private Map<EAllianceBuildingState, Color> _hpSpeedColors = [];

    /// <summary>
    /// Null until `SetData` and again after `HandleRelease`, so the methods that read it test for
    /// that.
    /// </summary>
    public FieldObjectAllianceBuilding? Building { get; private set; }

    /// <summary>Fetches the alliance's currencies, then opens this window and closes the building's panel.</summary>
    public static async Task Open(FieldObjectAllianceBuilding building)
    {
        // Noted before the wait, so that `IsStill` can tell afterwards whether the object still
        // stands for the same building.
        var id = building.ObjectId;
        var mayOpen = await UIManager.Instance.WaitBeforeOpening(
            "UIAllianceBuildingInfoPopup",
            AllianceManager.Instance.RequestSyncAllianceCurrency
        );
        // This comes before the panel is closed, so a refused opening leaves the panel as it was.
        if (!mayOpen || !building.IsStill(id))
            return;
        UIManager.Instance.CloseLayerPopup();
        _ = UIManager.Instance.OpenPopupAsync<UIAllianceBuildingInfoPopup>("UIAllianceBuildingInfoPopup", popup => popup.SetData(building));
    }

    /// <summary>
    /// Destroys the building, after asking the player to confirm. Windows about the building close once it is gone from the map.
    /// </summary>
    public static async Task Destroy(FieldObjectAllianceBuilding building)
    {
        var id = building.ObjectId;
        if (!await UIManager.Instance.AskAsync("UIAllianceBuildingDestroyPopup"))
            return;
        // Checked after the answer, because a battle can begin or the building can vanish while
        // the question is open. Both cases give the same message.
        if (!building.IsStill(id) || building.IsInBattle)
            UIToastManager.Instance.ShowToast("FailedAllianceBuildingDestroy_UnderAttack");
        else
            await AllianceManager.Instance.RequestDestroyBuilding(id);
    }

    public void SetData(FieldObjectAllianceBuilding building)
    {
        Building = building;
        OverrideTitle = StringTable.GetAllianceBuildingNameString(building.Node?.Id ?? "") ?? "";
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Building is not { Node: { } row } building)
            return;
        // `OnUpdate` only starts a fetch of the details; the redraw itself hangs on the three
        // events below and on the periodic call.
        building.OnUpdate.Listen(_disposables, _ => building.SyncDetailData().Forget());
        building.OnUpdateDetail.Listen(_disposables, _ => UpdateProperty());
        building.OnUpdateHp.Listen(_disposables, _ => UpdateProperty());
        building.OnBattleChanged.Listen(_disposables, _ => UpdateProperty());
        this.CloseWith(building, _disposables);
        // Keeps the countdowns moving between events.
        Util.PeriodicCall(UpdateProperty, 1).EndWith(_disposables);
        _removeButton.OnClick.Listen(_disposables, () => Destroy(building).Forget());
        _infoButton.OnClick.Listen(_disposables, () => ExplainHp(row.Id));
        _extinguishButton.OnClick.Listen(_disposables, () => Extinguish(row.IntegrityNode.ExtinguishCostList, isSpecial: false));
        _extinguishSpecialButton.OnClick.Listen(
            _disposables,
            () => Extinguish(row.IntegrityNode.ExtinguishSpecialCostList, isSpecial: true)
        );
        _buildingDescText.Text = StringTable.GetAllianceBuildingDescString(row.Id);
        UpdateProperty();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // A late call of `UpdateProperty` then returns at its first check.
        Building = null;
    }

    /// <summary>
    /// Runs again and again, so it only sets values and adds no listeners.
    /// </summary>
    private void UpdateProperty()
    {
        if (Building is not { Node.IntegrityNode: { } rules } building)
            return;
        var alliance = AllianceManager.Instance;
        var burns = building.BuildingState == EAllianceBuildingState.Burning;
        // The sign gives the direction: repair uses the table's speed as it is, while burning is
        // made negative whichever sign `BurningSpeed` has, so 3 and -3 both give -3, shown as
        // -10,800. Other states show 0.
        var speed = building.BuildingState switch
        {
            EAllianceBuildingState.Repair => rules.AllianceBuildingRepairSpeed,
            EAllianceBuildingState.Burning => -Math.Abs(building.BurningSpeed),
            _ => 0,
        };
        _allianceBuildingThumbnail.SetData(building);
        _status.Show(HoldingStatus.Of(building));
        _hpSpeedText.Text = StringUtil.FormatUI("AllianceBuilding_HPSpeed", $"{speed * SecondsPerHour:+#,0;-#,0;0}");
        _hpSpeedText.Color = _hpSpeedColors.Get(building.BuildingState, _buildingDescText.Color);
        _burnCountDownText.Text = burns
            ? StringUtil.FormatUI("AllianceBuilding_BurnsFor", AllianceExtentions.ToCountDown(building.BurningCountdown))
            : "";
        // A player without the right does not see the button at all. A battle does not hide it;
        // `Destroy` tests for that after the question.
        _removeButton.Owner.Active = building.IsAlly() && alliance.May(EAllianceAuthority.AllianceBuildingDestory);
        _canExtinguishObject.Active = burns && building.IsAlly() && alliance.May(EAllianceAuthority.AllianceExtinguish);

        var cooltime = building.ExtinguishCooltime;
        var isCooling = cooltime > TimeSpan.Zero;
        // One label serves two purposes: the remaining wait while there is one, otherwise the hint
        // about the special way's bonus.
        _extinguishCooltimeText.Text = isCooling
            ? StringUtil.FormatUI("AllianceBuilding_ExtinguishCooltime", AllianceExtentions.ToCountDown(cooltime))
            : StringUtil.FormatUI("AllianceBuilding_ExtinguishHint", rules.ExtinguishSpecialHPBonusRatio);
        // Both buttons get the same state, which is why `Extinguish` can read it from
        // `_extinguishButton` for either kind.
        _extinguishButton.State = _extinguishSpecialButton.State =
            isCooling || building.IsInBattle ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        ShowCost(_extinguishItem, rules.ExtinguishCostList);
        ShowCost(_extinguishSpeicalItem, rules.ExtinguishSpecialCostList);
    }

    /// <summary>
    /// Shows only the first cost of the list; an empty list hides the icon.
    /// </summary>
    private static void ShowCost(UIStuffIcon icon, IReadOnlyList<IStuff> costs)
    {
        icon.Owner.Active = costs.Count > 0;
        if (costs is [var cost, ..])
            icon.SetData(cost, UIStuffIconContextParams.UseColorOnly).Apply();
    }

    private void ExplainHp(string rowId) =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_AllianceBuildingHPInfo",
            _infoButton.Owner,
            tooltip => tooltip.SetText(StringTable.GetAllianceBuildingHPInfoString(rowId))
        );

    // Asks the server to put out the fire. A dimmed button does so, too, since the server's refusal tells the player the reason.
    private void Extinguish(IReadOnlyList<IStuff> costs, bool isSpecial)
    {
        // Read at the click and captured by `Send`, so a request sent later still names this
        // building even if the window has been released.
        var id = Building?.ObjectId ?? 0;
        var isPossible = _extinguishButton.State == EUIButtonState.Normal;
        // Gems go through `GemButton.Spend`, which gets `Send` as its callback. A dimmed button
        // skips that step, so the player is not taken through spending gems for a request that is
        // expected to be refused.
        if (isPossible && costs is [{ StuffId: nameof(ECurrencyType.Gem) or nameof(ECurrencyType.Gem_Free) } gems, ..])
            GemButton.Spend(gems.StuffAmount, Send);
        else
            Send();

        void Send() => AllianceManager.Instance.RequestAllianceBuildingExtinguish(id, isSpecial);
    }
}
