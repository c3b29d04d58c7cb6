/*
 * Raises a blessing one level per request and shows the result. UpdateProperty fills the whole
 * screen, then calls OnOwnedChanged, which redoes only the price and the button. A tap leads
 * through OnClickUpgrade to ProcessUpgrade, which plays the effect and opens the result toast.
 * Until that toast closes, _isResultShown keeps the button disabled.
 */
using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Screen that raises a commander's blessing: the present and the next level, the building that the blessing is for, and the price.
/// </summary>
public sealed class UICommanderBlessingScene : UICommanderBaseScene
{
    [Required]
    private UICommanderBlessingStat _currentStat,
        _nextStat;

    [Required]
    private UICommanderCost _cost;

    [Required]
    private UIORVEKButton _btnUpgrade,
        _btnMaxLevel;
    private UIBuildingThumbnail? _buildingThumbnail;
    private Label? _txtmSystemInfo,
        _txtmBuildingName;

    // All that shows the next level. Hidden when the blessing is at its last level.
    private List<SceneObject> _nextSide = [];
    private SceneObject? _fxLevelUp;
    private bool _isResultShown;

    /// <summary>
    /// Worked out on each read, so it moves on as soon as the commander's blessing does. At the
    /// last level it is not valid.
    /// </summary>
    private CommanderBlessingData Next => Commander.BlessingData.GetNextBlessingData();
    private bool IsEnoughCommanderLevel => Commander.Level >= Next.RequiredCommanderLevel;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        OnTap(_btnUpgrade, OnClickUpgrade);
        OnTap(_btnMaxLevel, static () => UIToastManager.Instance.ShowToast("Blessing_LevelUp_MaxBlessingLevel"));
    }

    protected override void UpdateProperty()
    {
        var building = Commander.BlessingData.BlessingBuildingType;
        if (DataContext.Tables.BuildingBasic.GetDataNode(building) is { } row)
            _buildingThumbnail?.SetData(row, 1);
        _txtmBuildingName.SetTextSafe(StringTable.GetBuildingNameString($"{building}"));
        _txtmSystemInfo.SetTextSafe(StringUtil.FormatUI("Blessing_NeedCommanderLevel", Commander.Name));
        _currentStat.SetData(Commander.BlessingData, Commander);
        // At the last level SetData returns early and leaves the old texts, which is why the next
        // side is hidden below.
        _nextStat.SetData(Next, Commander);
        _nextSide.SetActiveSafe(Next.IsValid);
        _btnUpgrade.SetActiveSafe(Next.IsValid);
        _btnMaxLevel.SetActiveSafe(!Next.IsValid);
        OnOwnedChanged();
    }

    protected override void OnOwnedChanged()
    {
        var cost = Next.LevelUpCost;
        // A blessing without a price for its next level gives the type None and the amount 0.
        _cost.SetData(cost?.StuffType ?? EStuffType.None, cost?.StuffId, cost?.StuffAmount ?? 0);
        _btnUpgrade.State = _isResultShown ? EUIButtonState.Disable : NormalIf(IsEnoughCommanderLevel && _cost.IsEnough);
    }

    private void OnClickUpgrade()
    {
        // The two checks are separate, so a player who lacks both level and payment sees both
        // toasts.
        if (!IsEnoughCommanderLevel)
            UIToastManager.Instance.ShowToastFormat("Blessing_LevelUp_NotEnoughCommanderLevel", Commander.Name);
        if (!_cost.IsEnough)
            UIToastManager.Instance.ShowToast("Blessing_LevelUp_NotEnoughCost");
        if (IsEnoughCommanderLevel && _cost.IsEnough)
            RunBusy(ProcessUpgrade);
    }

    private async Task ProcessUpgrade(CancellationToken token)
    {
        // Taken before the request, because Next changes once the level has risen. With a power of
        // 1000 now and 1300 at the next level, 300 is kept for the toast.
        var gained = Next.GodPower - Commander.BlessingData.GodPower;
        var request = new CS_COMMANDER_BLESSING_LEVELUP { templateId = Commander.TemplateId };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_BLESSING_LEVELUP>(request);
        token.ThrowIfCancellationRequested();
        if (reply?.result != EResultCS.Success)
            return;
        _fxLevelUp.Replay();
        SoundEventContainer.Play("commander_star");
        // The button stays off until the result toast has closed, so that one tap too many doesn't buy another level.
        _isResultShown = true;
        OnOwnedChanged();
        UICommanderBlessingLevelUpResult.Show(
            Commander.BlessingData,
            reply.prevLevel,
            reply.currLevel,
            () =>
            {
                // The power gained is announced after the result toast closes, even if the player
                // has left the screen.
                ShowGodPowerToast(gained);
                // Must be cleared before OnOwnedChanged, which would otherwise disable the button
                // again. The refresh is skipped when the screen is closed or closing.
                _isResultShown = false;
                if (IsStillOpen && !IsExiting)
                    OnOwnedChanged();
            }
        );
    }
}
