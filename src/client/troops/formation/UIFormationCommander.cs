namespace Verdanth;

/// <summary>
/// The place of one of the two commanders in the formation window: the commander with the skills, or a sign that the place is empty or
/// locked.
/// </summary>
public sealed class UIFormationCommander : UIWidget
{
    [Required]
    private UIORVEKButton _button;
    private UICommanderRenderTexture? _figure;
    private UICommanderSkillList? _skillList;
    private UICommanderGrade? _grade;
    private Label? _name,
        _level,
        _lockText;
    private List<SceneObject> _whenTaken = [],
        _whenEmpty = [],
        _whenLocked = [];
    private SceneObject? _selectEffect;

    public Signal OnClick => _button.OnClick;

    /// <summary>
    /// Shows a commander, or the empty place when that is null. `neededGrade` is the grade that the main commander must reach before there
    /// can be a second one; null when the place is not locked.
    /// </summary>
    public void SetData(CommanderData? commander, int? neededGrade = null)
    {
        _whenTaken.SetActiveSafe(commander is not null);
        _whenEmpty.SetActiveSafe(commander is null && neededGrade is null);
        _whenLocked.SetActiveSafe(neededGrade is not null);
        _lockText.SetTextSafe(StringUtil.FormatUI("Formation_SubNeedsGrade", neededGrade));
        _figure?.SetCommander(commander);
        if (commander is null)
            return;
        _name.SetTextSafe(commander.Name);
        _level.SetTextSafe(StringUtil.FormatUI("LevelString", commander.Level));
        _grade?.Set(commander.Grade);
        _skillList?.SetData(commander, UICommanderSkillList.LeftTopTooltip);
    }

    /// <summary>Marks the place while the list of commanders for it is open.</summary>
    public void SetSelected(bool isSelected) => _selectEffect.SetActiveSafe(isSelected);
}
