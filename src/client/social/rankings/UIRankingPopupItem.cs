namespace Verdanth;

/// <summary>One ranking in the list of rankings, with the player or alliance in first place.</summary>
public sealed class UIRankingPopupItem : UIWidget
{
    private Label? _rankingNameText;
    private Label? _topRankerMainText;
    private Label? _topRankerSubText;
    private UIORVEKButton? _onBtn;
    private Action? _open;

    public void SetData(string? rankingName, string mainInfo, string subInfo, Action open)
    {
        _rankingNameText.SetTextSafe(rankingName);
        _topRankerMainText.SetTextSafe(mainInfo);
        _topRankerSubText.SetTextSafe(subInfo);
        _open = open;
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _onBtn?.OnClick.Listen(Life, () => _open?.Invoke());
    }
}
