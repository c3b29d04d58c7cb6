namespace Verdanth;

/// <summary>
/// Shows what a new level of the temple has opened: as a card that leads the player there, or only as a picture with a name.
/// </summary>
public sealed class UINewContentsOpenListItem : UIWidget
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private Picture _imgIcon;

    [Required]
    private UIORVEKButton _btn;

    // The background that makes the item look like a button.
    [Required]
    private SceneObject _card;
    private Label? _txtmContentsName;
    private TempleNews? _news;

    /// <summary>Shows the item. `leadsOn` is false during the tutorial, when a tap must not lead the player away.</summary>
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
