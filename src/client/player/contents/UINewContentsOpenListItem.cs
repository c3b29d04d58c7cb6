using Engine;

namespace Verdanth;

/// <summary>Something that has just been opened: a card that leads there, or only its picture and name.</summary>
public sealed class UINewContentsOpenListItem : UIWidget
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private Picture _imgIcon = null!;

    [Required]
    private UIORVEKButton _btn = null!;

    /// <summary>Makes it look like a button.</summary>
    [Required]
    private SceneObject _card = null!;
    private Label? _txtmContentsName;
    private TempleNews? _news;

    /// <summary>While the tutorial leads elsewhere, `leadsOn` is false.</summary>
    public void SetData(TempleNews news, bool leadsOn)
    {
        _news = news;
        _card.Active = leadsOn && news.Go is not null;
        _txtmContentsName.SetTextSafe(news.Name);
        _imgIcon.Sprite = _icon.Get(news.Icon, Use);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _btn.OnClick.Listen(_subscriptions, OnClicked);
    }

    private void OnClicked()
    {
        if (!_card.Active)
        {
            UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_ContentsOpenGuide", _btn.Owner, tooltip => tooltip.SetText(_news?.Text));
            return;
        }
        var go = _news?.Go;
        UIManager.Instance.ClosePopupAll();
        go?.Invoke();
    }
}
