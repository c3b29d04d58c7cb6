using DataCenter;

namespace Verdanth;

/// <summary>
/// One of the two places for commanders who defend the wall: shows the commander and his skills, or that the place is empty.
/// </summary>
public sealed class UIWallDefender : UIWidget
{
    private static readonly UICommanderSkillSlot.TooltipParams Tooltip = new("ToolTip_CommanderSkill_LeftBottom");

    [Required]
    private UIStuffIconCommanderPortrait _portrait;

    [Required]
    private UIORVEKButton _addButton;

    [Required]
    private UICommanderSkillList _skills;

    [Required]
    private Label _nameText;

    // Marks this place while the list of commanders is open for it.
    [Required]
    private SceneObject _chosen;

    [Required]
    public ECommanderRoleType Role { get; private set; }

    /// <summary>Raised when the player wants to choose a commander for this place.</summary>
    public Signal OnClicked { get; } = new();

    public CommanderData? Commander => CommanderManager.Instance.GetCommander(Role);

    /// <summary>The defender's power; 0 while the place is empty or its commander is out with a troop.</summary>
    public long Power => Commander is { IsOut: false } present ? present.GetTotalGodPower() : 0;

    public void Show(bool isChosen)
    {
        var commander = Commander;
        _chosen.Active = isChosen;
        _addButton.Owner.Active = commander is null;
        _portrait.Owner.Active = _skills.Owner.Active = commander is not null;
        if (commander is null)
        {
            _nameText.Text = StringTable.GetUIString("WallNobody");
            return;
        }
        _nameText.Text = commander.IsOut ? StringUtil.FormatUI("WallDefenderIsOut", commander.Name) : commander.Name;
        _portrait.SetDataByCommander(commander, isShowGradeUI: false);
        _portrait.OnClickedEvent = _ => OnClicked.Raise();
        _portrait.Apply();
        foreach (var part in _portrait.FindAllBelow<Picture>())
            part.Grey = commander.IsOut;
        _skills.SetData(commander, Tooltip);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _addButton.OnClick.Listen(_disposables, OnClicked.Raise);
    }
}
