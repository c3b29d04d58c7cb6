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
    private string? _text;

    public void SetData(DataCenter.ContentsOpen.OpenContentsNode content) =>
        Show(
            StringTable.GetOpenContentsNameString(content.ContentsType.ToString()),
            content.ContentsIcon,
            StringTable.GetOpenContentsDescString(content.ContentsType.ToString())
        );

    public void SetData(TempleNews news) => Show(news.Name, news.Icon, news.Text);

    private void Show(string? name, string? icon, string? text)
    {
        _text = text;
        _txtmContentsName.SetTextSafe(name);
        _imgIcon.Sprite = _icon.Get(icon, Use);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _btn.OnClick.Listen(_subscriptions, Explain);
    }

    private void Explain() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_ContentsOpenGuide", _btn.Owner, tooltip => tooltip.SetText(_text));
}
