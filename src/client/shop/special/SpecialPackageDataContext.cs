namespace Verdanth;

/// <summary>The package that a special page sells.</summary>
public sealed class SpecialPackageDataContext(PackageData package) : PackageDataContext(package);
