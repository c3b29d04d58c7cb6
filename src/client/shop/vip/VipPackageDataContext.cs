namespace Verdanth;

/// <summary>
/// The package of one VIP level. It has a badge from when the player reaches the level until the package is looked at or bought.
/// </summary>
public sealed class VipPackageDataContext(PackageData package, int level) : PackageDataContext(package)
{
    public int Level => level;

    private string ReddotKey => OrvekPlayerPrefsKey.OfCharacter($"VipReddot_{level}");

    public override int GetPackageReddot() =>
        MyCharacterContextManager.Instance.Vip.VipLevel >= level
        && PackageData.PurchaseAmount <= 0
        && !OrvekPlayerPrefs.HasUnique(ReddotKey)
            ? 1
            : 0;

    public override void SavePackageReddot() => OrvekPlayerPrefs.SetBoolUnique(ReddotKey, true);
}
