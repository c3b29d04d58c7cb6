using Engine;

namespace Verdanth;

/// <summary>One research in its tree: its level, and whether it is open or runs.</summary>
public sealed class UIResearchTreeItem : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UIORVEKButton _upgradePopupOpenButton = null!;

    [Required]
    private Picture _icon = null!;

    [Required]
    private Label _nameText = null!;

    [Required]
    private Slider _slider = null!;

    [Required]
    private Label _sliderLevelText = null!;

    private SceneObject? _isRunningObject,
        _lockedObject,
        _maxLevelObject,
        _focusEffect;
    private float _researchFocusItemTime = 2;
    private Action<ResearchData>? _onClick;
    private IDisposable? _focusing;

    public ResearchData Research { get; private set; } = null!;

    public void SetData(ResearchData research, Action<ResearchData> onClick)
    {
        (Research, _onClick) = (research, onClick);
        Owner.Name = research.Id;
        _nameText.Text = research.Name;
        _icon.Sprite = _sprite.Get($"icons/{research.Node.Icon}", Life);
        _focusEffect.SetActiveSafe(false);
    }

    public void Refresh()
    {
        var isOpen = Research.IsResearchCondition;
        _sliderLevelText.Text = $"{Research.Level}/{Research.MaxLevel}";
        _slider.Value = (double)Research.Level / Math.Max(1, Research.MaxLevel);
        _icon.Grey = !isOpen;
        _upgradePopupOpenButton.State = isOpen ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _lockedObject.SetActiveSafe(!isOpen);
        _maxLevelObject.SetActiveSafe(Research.IsMaxLevel);
        _isRunningObject.SetActiveSafe(Research.IsResearchRunning);
    }

    public void PlayFocusEffect()
    {
        _focusing?.Dispose();
        _focusEffect.SetActiveSafe(true);
        _focusing = Use.Run(async token =>
        {
            await Wait.Seconds(_researchFocusItemTime, token);
            _focusEffect.SetActiveSafe(false);
        });
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _upgradePopupOpenButton.OnClick.Listen(_disposables, () => _onClick?.Invoke(Research));
    }
}
