/*
 * Shows an ability as the commander's record has it and sends requests to learn it. Both buttons
 * go through Learn, which raises one ability by one request and reports success; the texts are
 * refreshed by OnCommandersUpdated, not by the code that learns. The power gained is the
 * difference in GodPowerByAbilities before and after, and goes to the handler given to SetData.
 */
using ClientNetwork;

namespace Verdanth;

/// <summary>
/// Explains an ability and its next level. One button learns that level, the other learns the ability in full, with all abilities that it
/// requires. The tooltip stays open after each.
/// </summary>
public sealed class UITooltipCommanderAbility : UITooltip
{
    [Required]
    private UIORVEKButton _upgradeButton,
        _wayButton;
    private SceneObject? _buttonLayoutObject,
        _nextAbilityObject;
    private Label? _abilityNameText,
        _abilityDescText,
        _abilityPointText,
        _abilityLevel,
        _nextAbilityDesc;

    /// <summary>
    /// Set by SetData, which must run before HandleInitialize; otherwise the buttons get no
    /// listeners.
    /// </summary>
    private CommanderData _commanderData = null!;
    private CommanderAbilityData _abilityData = null!;
    private Action<long>? _upgradeHandle;
    private bool _isLearningAll;

    /// <summary>
    /// Sets the ability to explain. `upgradeHandle` is called with the combat power gained, after each tap that has learnt something.
    /// </summary>
    public void SetData(CommanderData commander, CommanderAbilityData ability, Action<long> upgradeHandle)
    {
        (_commanderData, _abilityData, _upgradeHandle, _isLearningAll) = (commander, ability, upgradeHandle, false);
        UpdateProperties();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_commanderData is null)
            return;
        _upgradeButton.OnClick.Listen(_disposables, OnUpgradeClicked);
        _wayButton.OnClick.Listen(_disposables, () => _disposables.Run(LearnAll));
        CommanderManager.Instance.OnCommandersUpdated.Listen(_disposables, UpdateProperties);
    }

    private void UpdateProperties()
    {
        var hasNext = _abilityData.TryGetNextLevelDesc(out var next);
        var remaining = _commanderData.GetRemainAbilityPoint();
        _abilityNameText.SetTextSafe(_abilityData.Name);
        _abilityLevel.SetTextSafe($"{_abilityData.GetLevel()}/{_abilityData.MaxLevel}");
        // An ability not yet learnt has no present level to describe, so the main text shows the
        // next level, and the separate block for the next level stays hidden.
        _abilityDescText.SetTextSafe(_abilityData.IsUnlock() ? _abilityData.Desc : next);
        _nextAbilityObject.SetActiveSafe(hasNext && _abilityData.IsUnlock());
        _nextAbilityDesc.SetTextSafe(next);
        _buttonLayoutObject.SetActiveSafe(!_abilityData.IsMaxLevel());

        var way = _commanderData.GetWayTo(_abilityData);
        // Offered only if there is more than one step and the first can be paid; a single step is
        // what the upgrade button is for.
        _wayButton.Owner.Active = way.Count > 1 && remaining >= way[0].AbilityPointCost;
        // Shows no more points than the commander has: steps costing 2, 2 and 3 add up to 7, but
        // with 5 remaining the button says 5.
        _wayButton.Text = StringUtil.FormatUI("Ability_LearnWay", Math.Min(remaining, way.Sum(static step => step.AbilityPointCost)));

        var canLearn = remaining > 0 && _commanderData.CanUnlockAbility(_abilityData.Id);
        _upgradeButton.State = canLearn ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _abilityPointText.SetTextSafe($"{_abilityData.AbilityPointCost}");
        _abilityPointText.SetColorSafe(
            remaining < _abilityData.AbilityPointCost ? UIDefaultConfig.Instance.ResourceLackTextColor : Color.White
        );
    }

    private void OnUpgradeClicked()
    {
        if (!_commanderData.CanUnlockAbility(_abilityData.Id))
            UIToastManager.Instance.ShowToast("CommanderAbility_UpgradeFailed_ConditionNotMet");
        else if (_commanderData.GetRemainAbilityPoint() <= 0)
            UIToastManager.Instance.ShowToast("CommanderAbility_UpgradeFailed_NoAbilityPoint");
        else if (!_abilityData.IsMaxLevel())
            _disposables.Run(Upgrade);
    }

    private async Task Upgrade(CancellationToken token)
    {
        // Must be read before the request, since the gain is measured against it.
        var before = _commanderData.GodPowerByAbilities;
        if (await Learn(_abilityData, token))
            _upgradeHandle?.Invoke(_commanderData.GodPowerByAbilities - before);
    }

    // Learns the ability in full, with all abilities that it requires, as far as the commander's points go.
    private async Task LearnAll(CancellationToken token)
    {
        // Ignores further taps while the steps are being sent, so that two runs don't spend points
        // side by side.
        if (_isLearningAll)
            return;
        _isLearningAll = true;
        var before = _commanderData.GodPowerByAbilities;
        // Points are checked again before each step because the steps before it have spent some.
        // With 5 points and costs of 2, 2 and 3, two steps are learnt and the third ends the loop.
        // A refused step ends it too.
        foreach (var step in _commanderData.GetWayTo(_abilityData))
            if (_commanderData.GetRemainAbilityPoint() < step.AbilityPointCost || !await Learn(step, token))
                break;
        _isLearningAll = false;
        // Compares power instead of success, so a run that stopped halfway still reports what it
        // gained.
        if (_commanderData.GodPowerByAbilities > before)
            _upgradeHandle?.Invoke(_commanderData.GodPowerByAbilities - before);
    }

    private async Task<bool> Learn(CommanderAbilityData ability, CancellationToken token)
    {
        var request = new CS_COMMANDER_ABILITY_LEVELUP
        {
            commanderTemplateId = _commanderData.TemplateId,
            abilityTemplateId = ability.TemplateId,
        };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_ABILITY_LEVELUP>(request);
        // Stops the caller if the tooltip has gone meanwhile; the request has been sent by then
        // and is not taken back.
        token.ThrowIfCancellationRequested();
        return reply?.result == EResultCS.Success;
    }
}
