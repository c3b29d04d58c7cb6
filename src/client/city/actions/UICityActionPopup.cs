/*
 * Shows the to-do categories that have entries, and rebuilds them whenever the manager raises
 * `OnUpdated`. Besides another window, a camera level above `LOD6` closes it. Opening removes the
 * notice on the city's button, but the badges of idle work go only in `HandleRelease`, so they
 * stay visible while the player reads.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The window of the city's to-do list, with each category that has something to do. It closes when another window opens.
/// </summary>
public sealed class UICityActionPopup : UIPopupBase
{
    [Required]
    private UIBaseItemList _categoryWidgets;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        CityActionManager.Instance.OnUpdated.Listen(_disposables, _ => UpdateCategoryWidgets());
        CameraManager.Instance.CurrentLodReactive.Where(static level => level > ELevelOfDetail.LOD6).Subscribe(_disposables, _ => Close());
        // Without the filter, the window's own opening could close it.
        UIManager.Instance.OnPopupOpenSubject.Where(popup => popup != this).Subscribe(_disposables, _ => Close());
        ContentsManager.Instance.DelReddot(EContentsType.VillageNotice);
        UpdateCategoryWidgets();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        CityActionManager.Instance.ClearAllReddotFlagClosePopup();
    }

    private void UpdateCategoryWidgets()
    {
        // `Shown` filters the entries; `Order` from the table sorts the categories.
        var shown = CityActionManager
            .Instance.CategoryDatas.Where(static data => data.Shown.Count > 0)
            .OrderBy(static data => data.Order)
            .ToArray();
        _categoryWidgets.AddOrUpdateItems<UICityActionCategory>(shown.Length, (i, block) => block.SetData(shown[i]));
    }
}
