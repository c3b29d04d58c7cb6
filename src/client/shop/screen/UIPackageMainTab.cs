/*
 * Names the tab's object after its page and hands the page's parameters to the tab item.
 */
namespace Verdanth;

/// <summary>One tab of the shop.</summary>
public sealed class UIPackageMainTab : UIWidget
{
    [Required]
    private UITabItem _tabItem;

    public void SetPage(PackagePageDataBase page)
    {
        Owner.Name = $"Tab_{page.Id}";
        _tabItem.SetParam(page.CreateTabParam());
    }
}
