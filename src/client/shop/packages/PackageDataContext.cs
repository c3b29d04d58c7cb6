using PackageRow = DataCenter.Package.DataNode;

namespace Verdanth;

/// <summary>A package with what one kind of page needs to show it.</summary>
public abstract class PackageDataContext(PackageData package)
{
    public PackageData PackageData => package;
    public PackageRow PackageNode => package.PackageNode;
    public int TemplateId => package.TemplateId;

    public virtual int GetPackageReddot() => 0;

    /// <summary>True when the player can claim something of this package, such as the reward of the day.</summary>
    public virtual bool HasGift => false;

    /// <summary>Remembers that the player has seen the package.</summary>
    public virtual void SavePackageReddot() { }
}
