/*
 * Draws what a tree item shows and reports clicks. The derived class supplies the content through
 * ShowName and ShowLevel and receives clicks in OnClicked, while UIResearchTreePopup calls
 * PlayFocusEffect after scrolling to an item.
 */
namespace Verdanth;

/// <summary>One research in a tree: its level, and whether it is unlocked or running.</summary>
public abstract class UITreeItemBase : UIWidget
{
    [Required]
    private UIORVEKButton _upgradePopupOpenButton;

    [Required]
    private Picture _icon;

    [Required]
    private Label _nameText;

    [Required]
    private Slider _slider;

    [Required]
    private Label _sliderLevelText;
    private SceneObject? _isRunningObject,
        _lockedObject,
        _maxLevelObject,
        _focusEffect;
    private float _researchFocusItemTime = 2;
    private IDisposable? _focusing;

    public void PlayFocusEffect()
    {
        // Stops the earlier timer, which would otherwise hide the renewed effect too soon: with 2
        // seconds, a second call after 1.5 would stay lit for only 0.5.
        _focusing?.Dispose();
        _focusEffect.SetActiveSafe(true);
        _focusing = Use.Run(async token =>
        {
            await Wait.Seconds(_researchFocusItemTime, token);
            _focusEffect.SetActiveSafe(false);
        });
    }

    protected abstract void OnClicked();

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _upgradePopupOpenButton.OnClick.Listen(_disposables, OnClicked);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // A release can come before the timer has run out, so the effect is hidden here too.
        _focusEffect.SetActiveSafe(false);
    }

    protected void ShowName(string name, Sprite? icon) => (_nameText.Text, _icon.Sprite) = (name, icon);

    protected void ShowLevel(int level, int maxLevel, bool isOpen, bool isRunning)
    {
        _sliderLevelText.Text = $"{level}/{maxLevel}";
        // Level 3 of 10 gives 0.3. Without the lower bound of 1, a maximum of 0 would divide by
        // zero.
        _slider.Value = (double)level / Math.Max(1, maxLevel);
        _icon.Grey = !isOpen;
        _upgradePopupOpenButton.State = isOpen ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _lockedObject.SetActiveSafe(!isOpen);
        _maxLevelObject.SetActiveSafe(level >= maxLevel);
        _isRunningObject.SetActiveSafe(isRunning);
    }
}
