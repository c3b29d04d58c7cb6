/*
 * Draws one row per skill and turns taps into level-up or awaken requests. `UpdateProperty`
 * redraws the rows and then calls `OnOwnedChanged`, which sets the cost and the buttons. `LevelUp`
 * and `Awaken` run under `RunBusy`: they note the commander's power, wait for the reply and pass
 * the skill concerned to `ShowResult`. Changes of the commander that arrive meanwhile refresh only
 * the cost and buttons; the rows follow when the toast closes, or at once if the request failed.
 */
using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Screen that raises a commander's skills. Statues buy a level of one skill, which the server picks at random. When all skills are at the
/// highest level, the awaken skill can be unlocked.
/// </summary>
public sealed class UICommanderSkillScene : UICommanderBaseScene
{
    [Below]
    private List<UICommanderSkillRow> _rows = [];

    [Required]
    private UICommanderCost _statues;

    [Required]
    private UIORVEKButton _btnUpgrade,
        _btnAwaken,
        _btnMaxLevel;
    private UIORVEKButton? _btnExchange;
    private UIStuffIcon? _stuffExchange;
    private SceneObject? _fxButtonEffect,
        _fxLevelUp;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        // Without `OnTap`, which ignores taps while the screen is busy: a dimmed button always says what is missing.
        _btnUpgrade.OnClick.Listen(_subscriptions, OnClickedUpgradeButton);
        OnTap(_btnAwaken, () => RunBusy(Awaken));
        _btnMaxLevel.OnClick.Listen(_subscriptions, static () => UIToastManager.Instance.ShowToast("Fail_SkillLevelUpAlreadyHighestLevel"));
        OnTap(_btnExchange, () => UIStatueExchangePopup.Open(Commander));
    }

    protected override void UpdateProperty()
    {
        _rows.ShowEach(Commander.SkillDataList, (row, skill) => row.SetData(Commander, skill));
        OnOwnedChanged();
    }

    // While a request is under way the skills stay as they are, so that the toast is the first to show which one has risen.
    protected override void OnUpdateCommander()
    {
        if (IsBusy)
            OnOwnedChanged();
        else
            UpdateProperty();
    }

    protected override void OnOwnedChanged()
    {
        var isMastered = Commander.IsNormalSkillsMaxLevel();
        var canAwaken = isMastered && Commander.IsPossibleSkillLevelUp();
        // Must come before `_statues.IsEnough` is read below, which depends on the cost set here.
        // Once the normal skills are at their highest level there is no cost to show.
        _statues.SetData(isMastered ? null : Commander.GetSkillLevelUpItem());
        var canUpgrade = _statues.IsEnough && !Commander.IsNormalSkillsMaxLevelByGrade();
        // Exactly one of these three buttons is shown: upgrade until the normal skills are
        // mastered, then awaken if that is possible, otherwise the one that reports the highest
        // level.
        _btnUpgrade.SetActiveSafe(!isMastered);
        _btnUpgrade.State = NormalIf(canUpgrade);
        _btnAwaken.SetActiveSafe(canAwaken);
        _btnMaxLevel.SetActiveSafe(isMastered && !canAwaken);
        _fxButtonEffect.SetActiveSafe(canUpgrade || canAwaken);

        _btnExchange.SetActiveSafe(!isMastered);
        _stuffExchange.SetActiveSafe(!isMastered);
        if (Commander.GetCommonStatueItem() is { } common)
            _stuffExchange?.SetDataByItemNormal(common, UIStuffIconContextParams.UseColorAndShowTooltip).Apply();
    }

    private void OnClickedUpgradeButton()
    {
        // The grade's limit is checked before the statues, as more statues wouldn't help there.
        // `CanInput` comes last, so it holds back only the request and not the messages.
        if (Commander.IsNormalSkillsMaxLevelByGrade())
            UIToastManager.Instance.ShowToast("Fail_SkillLevelUpNeedGradeUp");
        else if (!_statues.IsEnough)
            UIToastManager.Instance.ShowToast("Fail_CommanderSkillLevelUpNeedIngredient");
        else if (CanInput())
            RunBusy(LevelUp);
    }

    private async Task LevelUp(CancellationToken token)
    {
        // Read before the request goes out, as `ShowResult` subtracts it from the power after the
        // rise.
        var power = Commander.GetTotalGodPower();
        var request = new CS_COMMANDER_SKILL_LEVELUP { templateId = Commander.TemplateId };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_SKILL_LEVELUP>(request);
        token.ThrowIfCancellationRequested();
        ShowResult(reply?.result == EResultCS.Success ? Commander.GetSkillData(reply.index) : null, power);
    }

    private async Task Awaken(CancellationToken token)
    {
        var power = Commander.GetTotalGodPower();
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_AWAKEN>(new CS_COMMANDER_AWAKEN { templateId = Commander.TemplateId });
        token.ThrowIfCancellationRequested();
        Commander.TryGetAwakenSkillData(out var awakened);
        ShowResult(reply?.result == EResultCS.Success ? awakened : null, power);
    }

    private void ShowResult(CommanderSkillData? risen, long powerBefore)
    {
        if (risen is null)
        {
            // `OnUpdateCommander` leaves out the rows while the screen is busy, and without a
            // toast nothing else would catch up on them here.
            UpdateProperty();
            return;
        }
        // Fixed now, so that changes made while the toast is open don't count: 1200 before and
        // 1260 after give 60. A gain of 0 shows no message.
        var gained = Commander.GetTotalGodPower() - powerBefore;
        _fxLevelUp.Replay();
        SoundEventContainer.Play(risen.IsAwaken ? "commander_legend" : "commander_star");
        UICommanderSkillLevelupToast.Show(
            risen,
            closed: () =>
            {
                ShowGodPowerToast(gained);
                // The toast can outlast the screen, so the rows are drawn only if the screen is
                // still there.
                if (IsStillOpen && !IsExiting)
                    UpdateProperty();
            }
        );
    }
}
