namespace Verdanth;

/// <summary>A processor that keeps one context for each of its packages, even when its pages are built anew.</summary>
public abstract class PackageProcessor<T> : PackageProcessorBase
    where T : PackageDataContext
{
    protected Dictionary<int, T> PackageDataContexts { get; } = [];

    public T? GetPackageDataContext(int templateId) => PackageDataContexts.GetValueOrDefault(templateId);

    /// <summary>Returns the package's context. The first call creates it.</summary>
    public T GetPackageDataContext(int templateId, Func<T> create)
    {
        if (!PackageDataContexts.ContainsKey(templateId))
            PackageDataContexts.Add(templateId, create());
        return PackageDataContexts[templateId];
    }
}
