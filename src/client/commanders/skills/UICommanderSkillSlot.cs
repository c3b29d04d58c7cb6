/*
 * Draws a skill in `SetSkillData` and keeps it for later taps, when `OnClicked` hands it to the
 * tooltip named by `TooltipParam`. The two can be set in either order, since a tap reads both
 * afresh. A long press opens nothing here but is passed on through `LongPressEvent`.
 */
namespace Verdanth;

/// <summary>Shows one skill: its icon and level, or a lock. A tap opens its tooltip.</summary>
public sealed class UICommanderSkillSlot : UIWidget
{
    /// <summary>The id of the tooltip that a tap opens, null for none, and whether that tooltip lists the values of all levels.</summary>
    public readonly record struct TooltipParams(string? Id, bool ShowPreview = false);

    [Required]
    private Picture _iconImage;

    [Required]
    private UIORVEKButton _slotButton;
    private Picture? _plate;
    private SceneObject? _lockObject,
        _levelObject,
        _maxLevelEffect;
    private Label? _levelText;

    public TooltipParams TooltipParam { get; set; }
    public CommanderSkillData? SkillData { get; private set; }

    public Signal<UICommanderSkillSlot> LongPressEvent { get; } = new();

    public void SetSkillData(CommanderSkillData skillData, bool showLevelText, ERarityType rarityType)
    {
        SkillData = skillData;
        var isUnlocked = skillData.IsUnlock();
        _iconImage.Sprite = CommanderResource.Instance.FindSkillIcon(skillData.Icon);
        _iconImage.Grey = !isUnlocked;
        _plate.SetSpriteSafe(
            isUnlocked ? CommanderResource.Instance.FindBackground(rarityType) : CommanderResource.Instance.GetDefaultBackground()
        );
        _lockObject.SetActiveSafe(!isUnlocked);
        _levelText.SetTextSafe($"{skillData.GetLevel()}");
        // The awaken skill shows neither a level nor the effect for the highest level, whatever
        // its state.
        _levelObject.SetActiveSafe(showLevelText && isUnlocked && !skillData.IsAwaken);
        _maxLevelEffect.SetActiveSafe(!skillData.IsAwaken && skillData.IsMaxLevel());
        // Dims the look of a locked skill, but `OnClicked` doesn't check the lock, as the tooltip
        // also explains what unlocks the skill.
        _slotButton.State = isUnlocked ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    protected override void CheckBindings()
    {
        _slotButton.OnClick.Listen(Life, OnClicked);
        _slotButton.OnLongPress.Listen(Life, () => LongPressEvent.Raise(this));
    }

    private void OnClicked()
    {
        // Before the first `SetSkillData` there is no skill, so a tap does nothing. The same goes
        // for a null or empty tooltip id.
        if (SkillData is not { } skill)
            return;
        if (TooltipParam.Id is { Length: > 0 } id)
            UITooltip.ShowTooltip<UITooltipCommanderSkill>(id, Owner, tooltip => tooltip.SetSkillData(skill, TooltipParam.ShowPreview));
    }
}
