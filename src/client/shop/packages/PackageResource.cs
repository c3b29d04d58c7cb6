using Engine;

namespace Verdanth;

/// <summary>Where the shop's pictures are.</summary>
public sealed class PackageResource : AssetSingleton<PackageResource>
{
    /// <summary>Stands before the names of packages' pictures in the rows.</summary>
    public string PackageIllustPath = "";

    /// <summary>By the page's id.</summary>
    private Map<string, string> _tabIcons = [];

    public string? TabIconOf(string pageId) => _tabIcons.Get(pageId);
}
