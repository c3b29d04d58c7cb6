/*
 * Fills an icon and its optional labels from a blessing, and keeps the blessing and a tooltip id
 * for `OnClicked`, which opens the tooltip on a tap.
 */
namespace Verdanth;

/// <summary>The icon of a commander's blessing. A tap opens its tooltip, unless the icon is dimmed.</summary>
public sealed class UICommanderBlessingIcon : UIWidget
{
    public const string LeftTopTooltip = "ToolTip_CommanderBlessing_LeftTop";

    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UIORVEKButton _btnImage;

    [Required]
    private Picture _imgIcon;
    private Label? _txtmName,
        _txtmBlessingStatDesc,
        _txtmLevel;
    private string? _tooltipId;

    public CommanderBlessingData BlessingData { get; private set; }

    public void SetData(CommanderBlessingData blessing, [RowOf("UIToolTip")] string? tooltipId)
    {
        (BlessingData, _tooltipId) = (blessing, tooltipId);
        // An invalid blessing is stored, but the picture and the labels keep what they had.
        if (!blessing.IsValid)
            return;
        _imgIcon.Sprite = _sprite.Get(blessing.BlessingIcon, Life);
        _txtmName.SetTextSafe(blessing.BlessingName);
        _txtmBlessingStatDesc.SetTextSafe(blessing.Description);
        _txtmLevel.SetTextSafe($"{blessing.Level}");
    }

    public void SetButtonState(EUIButtonState state)
    {
        _btnImage.State = state;
        // Greys the picture in the same states in which `OnClicked` ignores a tap, so the two
        // conditions must change together.
        _imgIcon.Grey = state != EUIButtonState.Normal;
    }

    protected override void CheckBindings() => _btnImage.OnClick.Listen(Life, OnClicked);

    private void OnClicked()
    {
        // A null or empty tooltip id makes an icon that doesn't react to taps, even in the normal
        // state.
        if (_btnImage.State == EUIButtonState.Normal && _tooltipId is { Length: > 0 } id)
            UITooltip.ShowTooltip<UITooltipCommanderBlessing>(id, Owner, tooltip => tooltip.SetBlessingData(BlessingData));
    }
}
