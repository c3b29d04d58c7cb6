namespace Verdanth;

/// <summary>One node of an ability tree. The last two characters of its object's name are also the end of its ability's id.</summary>
public sealed class UICommanderAbilityItem : UIWidget
{
    public enum NodeType
    {
        None,

        /// <summary>Learnt up to the highest level.</summary>
        Opened,
        Openable,
        Openable_LackPoint,
        Locked,
    }

    [Required]
    private UIORVEKButton _button;

    [Required]
    private Picture _imgFrame,
        _imgIcon;
    private Map<NodeType, Sprite> _frames = [];
    private Label? _txtmLevel,
        _txtmName;
    private SceneObject? _level,
        _lock,
        _fxUpgradeEffect,
        _fxOpenableEffect;

    // The lit lines that lead on from this node, shown once its ability is learnt in full.
    private List<SceneObject> _edgeList = [];

    private CommanderData? _commanderData;
    private CommanderAbilityData? _ability;

    public string Key => Owner.Name[^2..];
    public NodeType CurNodeType { get; private set; }

    public void UpdateProperties(CommanderData commander, CommanderAbilityData ability)
    {
        (_commanderData, _ability) = (commander, ability);
        CurNodeType = TypeOf(commander, ability);
        var isLocked = CurNodeType == NodeType.Locked;
        _imgFrame.Sprite = _frames.Get(CurNodeType);
        _imgIcon.Grey = isLocked;
        _imgIcon.Color = Color.White with { A = isLocked ? 0.45f : 1 };
        _lock.SetActiveSafe(isLocked);
        _level.SetActiveSafe(!isLocked);
        _txtmLevel.SetTextSafe($"{ability.GetLevel()}/{ability.MaxLevel}");
        _txtmName.SetTextSafe(ability.Name);
        _fxOpenableEffect.SetActiveSafe(CurNodeType == NodeType.Openable);
        _edgeList.SetActiveSafe(CurNodeType == NodeType.Opened);
    }

    // Without this, the flash of an upgrade would play again each time that the tree is shown.
    protected override void OnDeactivated() => _fxUpgradeEffect.SetActiveSafe(false);

    protected override void CheckBindings() => _button.OnClick.Listen(Life, OnNodeClicked);

    private static NodeType TypeOf(CommanderData commander, CommanderAbilityData ability)
    {
        if (ability.IsMaxLevel())
            return NodeType.Opened;
        if (!commander.CanUnlockAbility(ability.Id))
            return NodeType.Locked;
        return commander.GetRemainAbilityPoint() >= ability.AbilityPointCost ? NodeType.Openable : NodeType.Openable_LackPoint;
    }

    private void OnNodeClicked()
    {
        if (_commanderData is { } commander && _ability is { } ability)
            UITooltip.ShowTooltip<UITooltipCommanderAbility>(
                "ToolTip_AbilityUpgrade",
                _button.Owner,
                tooltip => tooltip.SetData(commander, ability, OnUpgradeAbility)
            );
    }

    private void OnUpgradeAbility(long power)
    {
        if (IsDead)
            return;
        _fxUpgradeEffect.Replay();
        SoundEventContainer.Play("commander_star");
        UIToastManager.Instance.ShowToastFormat("CommanderAbilityLevelUp", power.ToThousandSeperated());
    }
}
