using DataCenter;

namespace Verdanth;

/// <summary>What stands behind one tab of the shop.</summary>
public abstract class PackagePageDataBase
{
    /// <summary>What shortcuts call the page.</summary>
    public abstract string Id { get; }
    public abstract int TemplateId { get; }

    /// <summary>The template of the page's view.</summary>
    public abstract string TemplatePath { get; }

    /// <summary>That one, and those of what the view will make.</summary>
    public virtual IEnumerable<string> AllTemplatePaths => [TemplatePath];

    public abstract UITabItemParam CreateTabParam();

    public virtual IEnumerable<PackageDataContext> GetAvailablePackages() => [];

    public virtual int GetPageReddot() => GetAvailablePackages().Sum(static package => package.GetPackageReddot());

    /// <summary>Something waits there to be taken; otherwise a badge only tells of offers that have not been seen.</summary>
    public virtual bool HasGift => GetAvailablePackages().Any(static package => package.HasGift);

    /// <summary>The player has seen the page.</summary>
    public virtual void SavePageReddot() => GetAvailablePackages().ForEach(static package => package.SavePackageReddot());

    protected UITabItemParam TabParam(string nameId, ReddotHandler dot, ORVEKGameplayTag tag) =>
        new(
            StringTable.GetPageNameString(nameId) ?? nameId,
            dot with
            {
                ActivationTag = tag.TagValue,
            },
            IconResourcePath: PackageResource.Instance.TabIconOf(Id)
        );
}
