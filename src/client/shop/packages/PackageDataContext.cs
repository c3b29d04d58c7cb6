using PackageRow = DataCenter.Package.DataNode;

namespace Verdanth;

/// <summary>A package as one kind of page shows it.</summary>
public abstract class PackageDataContext(PackageData package)
{
    public PackageData PackageData => package;
    public PackageRow PackageNode => package.PackageNode;
    public int TemplateId => package.TemplateId;

    public virtual int GetPackageReddot() => 0;

    /// <summary>Something of it is the player's already, and waits to be taken.</summary>
    public virtual bool HasGift => false;

    /// <summary>The player has seen the package.</summary>
    public virtual void SavePackageReddot() { }
}
