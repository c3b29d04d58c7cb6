namespace Verdanth;

/// <summary>Introduces a commander who has just joined. It has a stage of its own, and so can open over any screen.</summary>
public sealed class UIPubCommanderScene : UIWidget
{
    [Required]
    private CommanderScene3DFullBehaviour _behaviour;

    [Required]
    private UIORVEKButton _confirmButton;
    private UICommanderCard? _card;
    private UICommanderSheet? _sheet;
    private Map<ERarityType, SceneObject> _rarityActiveObjectsDic = [];
    private SceneObject? _blockRaycastObject;
    private Action? _covered;

    /// <summary>The commander as summoned, at level 1, whatever the player's own has reached since.</summary>
    public CommanderData? Commander { get; private set; }

    /// <summary>Call this before the screen opens. `covered` runs once the screen covers everything else.</summary>
    public void SetData(string commanderId, Action covered) => (Commander, _covered) = (new CommanderData(commanderId, 1), covered);

    public override bool NavigationBack()
    {
        Close();
        return true;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _confirmButton.OnClick.Listen(_disposables, () => Close());
        if (Commander is null)
            return;
        _card?.SetData(Commander);
        _sheet?.SetData(Commander, showPreview: false);
        _rarityActiveObjectsDic.ShowOnly(Commander.RarityType);
        _behaviour.SetCommander(Commander.DataNode, isAwaken: false, greets: false);
        _behaviour.CommanderInstance?.FixSelectAnimation = DataCenter.ECommanderSceneAnimationState.Acquire;
        _blockRaycastObject.SetActiveSafe(true);
        Find<Canvas>()!.ComeWhole(Rise);
    }

    private void Rise()
    {
        if (Commander is null || IsClosingOrClosed)
            return;
        _covered?.Invoke();
        SoundEventContainer.Play(Commander.RarityType == ERarityType.Normal ? "commander_rise" : "commander_legend");
        _behaviour.PlayAcquireAnimation(_disposables, () => _blockRaycastObject.SetActiveSafe(false));
    }
}
