using DataCenter;

namespace Verdanth;

/// <summary>One category of the city's to-do list: a heading and its rows.</summary>
public sealed class UICityActionCategory : UIWidget
{
    [Required]
    private UIBaseItemList _infoItemList;

    [Required]
    private Label _titleText;

    public void SetData(CityActionManager.CategoryData data)
    {
        var entries = data.Shown;
        _titleText.Text = StringTable.GetCityActionCategoryNameString(data.Category.ToString());
        _infoItemList.AddOrUpdateItems<UICityActionInfo>(entries.Count, (i, row) => row.SetData(data.Category, entries[i]));
    }
}
