using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>A package on the page of today's god.</summary>
public sealed class DailyGodPackageDataContext(PackageData package, PagePackageRow node) : PackageDataContext(package)
{
    public PagePackageRow PagePackageNode => node;
}
