using System.Globalization;
using DataCenter;
using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>
/// A package on a page of the shop. It has a badge until the player has seen it, and again after its purchase limit was reset.
/// </summary>
public class ShopPackageDataContext(PackageData package, PagePackageRow node) : PackageDataContext(package)
{
    public PagePackageRow PagePackageNode => node;
    public int PackageOrder => node.PackageOrder;

    private string ReddotKey => OrvekPlayerPrefsKey.OfCharacter($"ShopPackage_{TemplateId}");

    public override int GetPackageReddot()
    {
        if (!node.ShowRedDot)
            return 0;
        if (!OrvekPlayerPrefs.HasUnique(ReddotKey))
            return 1;
        var isRenewed =
            PackageHelper.CanPurchase(PackageData)
            && DateTime.TryParse(OrvekPlayerPrefs.GetStringUnique(ReddotKey), CultureInfo.InvariantCulture, out var seen)
            && PackageRules.HasReset(PackageData.LimitType, seen, TimeUtil.Now);
        return isRenewed ? 1 : 0;
    }

    // Does nothing for packages that never have a badge, since each call writes the file of preferences.
    public override void SavePackageReddot()
    {
        if (node.ShowRedDot)
            OrvekPlayerPrefs.SetStringUnique(ReddotKey, TimeUtil.Now.ToString(CultureInfo.InvariantCulture));
    }
}
