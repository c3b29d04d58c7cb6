namespace Verdanth;

/// <summary>The addresses of the shop's pictures.</summary>
public sealed class PackageResource : AssetSingleton<PackageResource>
{
    /// <summary>The folder of the packages' pictures, whose names are in the rows.</summary>
    public string PackageIllustPath = "";

    // The icons' addresses by the page's id.
    private Map<string, string> _tabIcons = [];

    public string? TabIconOf(string pageId) => _tabIcons.Get(pageId);
}
