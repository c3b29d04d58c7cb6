using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A content that has just been opened; a tap says what it is.</summary>
public sealed class UINewContentsOpenListItem : UIWidget
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private Picture _imgIcon = null!;

    [Required]
    private UIORVEKButton _btn = null!;
    private Label? _txtmContentsName;
    private EContentsType _type;

    public void SetData(DataCenter.ContentsOpen.OpenContentsNode content)
    {
        _type = content.ContentsType;
        _txtmContentsName.SetTextSafe(StringTable.GetOpenContentsNameString(_type.ToString()));
        _imgIcon.Sprite = _icon.Get(content.ContentsIcon, Use);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _btn.OnClick.Listen(_subscriptions, Explain);
    }

    private void Explain() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_ContentsOpenGuide",
            _btn.Owner,
            tooltip => tooltip.SetText(StringTable.GetOpenContentsDescString(_type.ToString()))
        );
}
