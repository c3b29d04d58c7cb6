/*
 * Draws one entry of the civilization list and reports clicks on it. SetData stores the row and
 * the callback and starts the entry unselected; the screen later moves the highlight by calling
 * SetSelected on its entries. The click handlers read the stored row at click time, so an entry
 * that is given another row needs no new subscription.
 */
using DataCenter;
using CivilizationRow = DataCenter.CivilizationBasic.DataNode;

namespace Verdanth;

/// <summary>A civilization in the list: its banner, its name, and what it is recommended for.</summary>
public sealed class UICivilizationListItem : UIWidget
{
    private readonly AssetSlot<Sprite> _flag = new(),
        _recommendation = new();

    [Required]
    private UIORVEKButton _button,
        _recommendBtn;

    [Required]
    private Picture _imgFlag,
        _recommandIcon;
    private Label? _txtmCivilizationName;
    private SceneObject? _on;
    private Action<CivilizationRow>? _clicked;

    public CivilizationRow? DataNode { get; private set; }

    public void SetData(CivilizationRow row, Action<CivilizationRow> clicked)
    {
        (DataNode, _clicked) = (row, clicked);
        Owner.Name = row.Id.ToString();
        _txtmCivilizationName.SetTextSafe(StringTable.GetCivilizationNameString(row.Id.ToString()));
        // The same nullable node decides whether the badge button shows and supplies its icon and
        // its tooltip text.
        _recommendBtn.SetActiveSafe(row.BeginnerRecommendNode is not null);
        _recommandIcon.Sprite = _recommendation.Get(row.BeginnerRecommendNode?.Path, Use);
        // Has to follow the assignment of DataNode, from which SetSelected takes the flag image.
        SetSelected(false);
    }

    public void SetSelected(bool isSelected)
    {
        _on.SetActiveSafe(isSelected);
        _imgFlag.Sprite = _flag.Get(isSelected ? DataNode?.ButtonImage : DataNode?.ButtonImageOff, Use);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _button.OnClick.Listen(_subscriptions, () => _clicked?.Invoke(DataNode!));
        _recommendBtn.OnClick.Listen(_subscriptions, OnClickedTooltipRecommend);
    }

    private void OnClickedTooltipRecommend() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_Civilization_recommend_building",
            _recommendBtn.Owner,
            tooltip => tooltip.SetText(StringTable.GetUIString($"Civilization_recommend_{DataNode?.BeginnerRecommendNode?.Type}"))
        );
}
