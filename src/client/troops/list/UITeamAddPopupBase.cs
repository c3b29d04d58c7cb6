using DataCenter;

namespace Verdanth;

/// <summary>The panel below the march list while several troops are ticked: their totals, and the button that sends them all.</summary>
public sealed class UITeamAddPopupBase : UIBase
{
    public enum EPointType
    {
        Action,
        Load,
    }

    [Required]
    private Label _unitCount,
        _actionPointCount,
        _loadCount,
        _outcomeText;

    [Required]
    private SceneObject _actionPoints,
        _load,
        _outcome;

    [Required]
    private Picture _outcomeIcon;

    [Required]
    private Map<DifficultyPowerHelper.EExpectedDifficulty, Sprite> _outcomeIcons = [];

    [Required]
    private UIORVEKButton _button;

    public Signal OnMarchOrLoadClickedEvent => _button.OnClick;

    public void UpdateMarchOrLoadInfo(long unitCount, long points, EPointType pointType)
    {
        _unitCount.Text = unitCount.ToThousandSeperated();
        _actionPointCount.Text = _loadCount.Text = points.ToThousandSeperated();
        _actionPoints.Active = pointType == EPointType.Action && points > 0;
        _load.Active = pointType == EPointType.Load;
        _button.State = unitCount > 0 ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    /// <summary>Shows how the troops' fight is likely to end; nothing for null.</summary>
    public void ShowOutcome(DifficultyPowerHelper.EExpectedDifficulty? outcome)
    {
        _outcome.Active = outcome is not null;
        if (outcome is not { } known)
            return;
        _outcomeIcon.Sprite = _outcomeIcons.Get(known);
        _outcomeText.Text = StringTable.GetUIString($"MarchOutcome_{known}");
    }
}
