using OfferRow = DataCenter.PackageCRM.DataNode;

namespace Verdanth;

/// <summary>An offer that can be bought for a limited time after the player has reached a goal.</summary>
public sealed class CRMPackageDataContext(PackageData package, OfferRow row, DateTime achieveTime) : PackageDataContext(package)
{
    public OfferRow CRMNode => row;
    public int CRMTemplateId => row.TemplateId;
    public DateTime ExpireDateTime => achieveTime.AddMinutes(row.TimeLimitMinute);
    public long TimeLeftInSeconds => Math.Max(0, (long)(ExpireDateTime - TimeUtil.Now).TotalSeconds);

    private string ReddotKey => OrvekPlayerPrefsKey.OfCharacter($"OpenCRM_{row.Id}");

    public override int GetPackageReddot() => OrvekPlayerPrefs.HasUnique(ReddotKey) ? 0 : 1;

    public override void SavePackageReddot() => OrvekPlayerPrefs.SetBoolUnique(ReddotKey, true);
}
