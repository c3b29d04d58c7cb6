namespace DataCenter;

/// <summary>
/// The second step of loading a table, for what the table needs beyond its rows and dictionaries. Most tables need nothing.
/// </summary>
public abstract class AbstractCustomLoader(CustomLoaders customLoaders)
{
    private string _errorMessage = "";

    /// <summary>The table's loader. `TableCustomLoader` also has it with its own type, as `Loader`.</summary>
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

/// <summary>A custom loader that knows the type of its table's loader.</summary>
public abstract class TableCustomLoader<TLoader>(CustomLoaders customLoaders, TLoader loader) : AbstractCustomLoader(customLoaders)
    where TLoader : TableLoader
{
    public TLoader Loader => loader;

    public override TableLoader AnyLoader => loader;
}
