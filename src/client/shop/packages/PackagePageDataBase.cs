using DataCenter;

namespace Verdanth;

/// <summary>The data of one page of the shop. Each page has a tab.</summary>
public abstract class PackagePageDataBase
{
    /// <summary>The name by which shortcuts open the page.</summary>
    public abstract string Id { get; }
    public abstract int TemplateId { get; }

    /// <summary>The template of the page's view.</summary>
    public abstract string TemplatePath { get; }

    /// <summary>The page's own template, and those that its view will load.</summary>
    public virtual IEnumerable<string> AllTemplatePaths => [TemplatePath];

    public abstract UITabItemParam CreateTabParam();

    public virtual IEnumerable<PackageDataContext> GetAvailablePackages() => [];

    public virtual int GetPageReddot() => GetAvailablePackages().Sum(static package => package.GetPackageReddot());

    /// <summary>
    /// True when the player can claim something on the page. Otherwise a badge only points to offers that the player has not seen.
    /// </summary>
    public virtual bool HasGift => GetAvailablePackages().Any(static package => package.HasGift);

    /// <summary>Remembers that the player has seen the page.</summary>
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
