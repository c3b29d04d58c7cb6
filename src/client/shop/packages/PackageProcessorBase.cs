using DataCenter;

namespace Verdanth;

/// <summary>The base of the classes that each manage one kind of package. `PackageManager` calls its virtual methods.</summary>
public abstract class PackageProcessorBase : IDisposable
{
    protected Lifetime Disposables { get; } = new();

    protected static PackageManager Packages => PackageManager.Instance;
    protected static DataTables Tables => DataContext.Tables;

    public virtual void Initialize() { }

    public virtual void PostLoginInitialize() { }

    public virtual void OnNextDate() { }

    public void Dispose() => Disposables.Clear();
}
