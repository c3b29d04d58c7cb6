/*
 * Fills the list from the CRM processor's offers, once at initialization and again whenever that
 * processor signals a change.
 */
namespace Verdanth;

/// <summary>The buttons of the running offers, on the main screen.</summary>
public sealed class UIHUDCRMPackageList : UIBaseItemList
{
    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        PackageManager.Instance.CRM.OnCRMPackageDataUpdated.Listen(_disposables, UpdateCRMPackageItems);
        // Shows the offers that arrived before the listener was added.
        UpdateCRMPackageItems();
    }

    private void UpdateCRMPackageItems()
    {
        var offers = PackageManager.Instance.CRM.GetPackages();
        AddOrUpdateItems<UIHUDCRMPackageItem>(offers.Count, (i, item) => item.SetData(offers[i]));
    }
}
