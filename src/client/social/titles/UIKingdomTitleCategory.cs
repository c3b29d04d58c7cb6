using DataCenter;
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Verdanth;

/// <summary>A section of titles. A tap on its heading hides or shows them.</summary>
public sealed class UIKingdomTitleCategory : UIWidget
{
    [Required]
    private UIORVEKButton _btnCategory;

    [Required]
    private UIBaseItemList _categoryItemList;

    [Required]
    private SceneObject _openMark,
        _closedMark;

    public bool IsOpenCategory
    {
        get => _categoryItemList.Owner.Active;
        set
        {
            _categoryItemList.Owner.Active = value;
            _openMark.Active = value;
            _closedMark.Active = !value;
        }
    }

    /// <summary>Shows the titles of a section. The section stays folded or open, as the player has left it.</summary>
    public void SetData(string category, Action<TitleRow>? picked = null, TitleRow? pick = null)
    {
        var rows = KingdomTitleManager.GetCategoryData(category);
        _btnCategory.Text = StringTable.GetKingdomTitleCategoryNameString(category);
        _categoryItemList.AddOrUpdateItems<UIKingdomTitleNode>(rows.Count, (i, card) => card.SetData(rows[i], picked, rows[i] == pick));
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnCategory.OnClick.Listen(Life, () => IsOpenCategory = !IsOpenCategory);
    }
}
