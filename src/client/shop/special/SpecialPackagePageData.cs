using SpecialRow = DataCenter.PageSpecialPackage.DataNode;

namespace Verdanth;

/// <summary>
/// A page of the shop with rules of its own. By default it has a badge until the player has opened it once since the login.
/// </summary>
public abstract class SpecialPackagePageData(SpecialRow row) : PackagePageDataBase
{
    public override string Id => row.Id;
    public override string TemplatePath => row.PageTemplate;

    protected static PackageManager Packages => PackageManager.Instance;

    /// <summary>True when the page has a tab in the shop.</summary>
    public abstract bool IsOpen();

    public virtual void OnPackageQuestUpdated(PackageQuestUpdateData update) { }

    public override UITabItemParam CreateTabParam() =>
        TabParam(row.Id, new HasSpecialPackagePageReddot(TemplateId), ReddotTagHelper.SpecialPackagePageReddotTag);

    public override int GetPageReddot() => Packages.Special.HasOpenedPageOnce(TemplateId) ? 0 : 1;

    public override void SavePageReddot() => Packages.Special.SetPageAsOpenedOnce(TemplateId);
}
