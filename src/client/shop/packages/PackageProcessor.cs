namespace Verdanth;

/// <summary>A processor that keeps a context for each of its packages, however often its pages are built anew.</summary>
public abstract class PackageProcessor<T> : PackageProcessorBase
    where T : PackageDataContext
{
    protected Dictionary<int, T> PackageDataContexts { get; } = [];

    public T? GetPackageDataContext(int templateId) => PackageDataContexts.GetValueOrDefault(templateId);

    /// <summary>The first context that was made for a package stays.</summary>
    public T GetPackageDataContext(int templateId, Func<T> create)
    {
        if (!PackageDataContexts.ContainsKey(templateId))
            PackageDataContexts.Add(templateId, create());
        return PackageDataContexts[templateId];
    }
}
