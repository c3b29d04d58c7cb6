namespace DataCenter;

/// <summary>The second stage of loading a table: whatever it needs beyond its rows and maps. Most tables need nothing.</summary>
public abstract class AbstractCustomLoader(CustomLoaders customLoaders)
{
    private string _errorMessage = "";

    /// <summary>The table's loader whatever its type.</summary>
    public abstract TableLoader AnyLoader { get; }

    protected CustomLoaders CustomLoaders => customLoaders;

    public string ErrorMessage() => _errorMessage;

    public void Initialize() => InitializeInternal();

    public bool Load(DataLoaders loaders) => Try(() => LoadInternal(loaders), "Datasheet is invalid. SEE SERVER ERROR LOGS!");

    public bool PostLoad(DataLoaders loaders) =>
        Try(
            () =>
                AnyLoader.AnyRoot is null
                    ? throw new InvalidOperationException($"The table {AnyLoader.Table} is not loaded.")
                    : PostLoadInternal(loaders),
            "Datasheet is invalid. SEE SERVER ERROR LOGS!!"
        );

    protected virtual void InitializeInternal() { }

    protected virtual bool LoadInternal(DataLoaders loaders) => true;

    protected virtual bool PostLoadInternal(DataLoaders loaders) => true;

    private bool Try(Func<bool> hook, string refusal)
    {
        try
        {
            var good = hook();
            _errorMessage = good ? "" : refusal;
            return good;
        }
        catch (Exception e)
        {
            _errorMessage = e.ToString();
            return false;
        }
    }
}

/// <summary>A custom loader with its own type of loader.</summary>
public abstract class TableCustomLoader<TLoader>(CustomLoaders customLoaders, TLoader loader) : AbstractCustomLoader(customLoaders)
    where TLoader : TableLoader
{
    public TLoader Loader => loader;

    public override TableLoader AnyLoader => loader;
}
